/*
 * Keeps a TCP connection going without holding up the frame loop. Each Socket has a Link, a state
 * machine that its poller drives through serve(): waiting, looking, opening, open, and back to
 * waiting after a failure or a loss. Looking up a name is the only work done on another thread.
 * Handlers may connect, close or destroy the Socket while they run, so the state is changed before
 * they are called, and `turn` tells afterwards whether to go on.
 */
#include "stage/socket.h"

#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstring>
#include <thread>
#include <utility>
#include <vector>

#include "stage/loop.h"

namespace stage {

namespace {

// Names are looked up beside the frame loop; a number is known at once.
struct Address {
  // Set after the last write to `all`, which the frame loop reads only once this is true; that
  // order replaces a lock.
  std::atomic<bool> ready = false;
  std::vector<std::pair<sockaddr_storage, socklen_t>> all;
};

bool lookUp(const std::string& host, int port, int flags, Address& into) {
  addrinfo wanted{}, *found = nullptr;
  wanted.ai_socktype = SOCK_STREAM;
  wanted.ai_flags = flags;
  if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0) return false;
  for (const addrinfo* one = found; one; one = one->ai_next) {
    auto& [at, length] = into.all.emplace_back(sockaddr_storage{}, one->ai_addrlen);
    std::memcpy(&at, one->ai_addr, length);
  }
  freeaddrinfo(found);
  return true;
}

std::shared_ptr<Address> findAddress(const std::string& host, int port) {
  auto address = std::make_shared<Address>();
  if (lookUp(host, port, AI_NUMERICHOST, *address))
    address->ready = true;
  else
    std::thread([=] {
      // A failed lookup sets `ready` too, with `all` still empty: begin() then finds no address
      // and reports the failure.
      lookUp(host, port, 0, *address);
      address->ready = true;
    }).detach();
  return address;
}

}  // namespace

struct Socket::Link : std::enable_shared_from_this<Socket::Link> {
  enum State { idle, looking, opening, open, waiting };

  Socket* owner;
  State state = idle;
  std::string host, out;
  int port = 0, fd = -1, quiet = 0, poller = 0;
  unsigned turn = 0;  // changes whenever the owner connects or closes
  float after_loss = 1, after_failure = 1;
  double again_at = 0, begun_at = 0;
  std::shared_ptr<Address> address;
  size_t tried = 0;  // of its addresses; a name may have one that nobody listens at

  explicit Link(Socket* socket) : owner(socket) {}
  ~Link() { shut(); }

  void shut() {
    if (fd >= 0) ::close(std::exchange(fd, -1));
    out.clear();
  }
  void tell(Event event) {
    if (!owner || !owner->onEvent) return;
    // A copy, since the handler may replace onEvent or destroy the Socket that holds it.
    const auto call = owner->onEvent;
    guarded("socket event", call, event);
  }
  void start() {
    state = looking;
    quiet = 0;
    tried = 0;
    address = findAddress(host, port);
    serve();
  }
  void retryAfter(float seconds) {
    shut();
    state = waiting;
    again_at = now() + seconds;
  }
  void failed() {
    retryAfter(after_failure);
    tell(Event::failed);
  }
  void lost() {
    retryAfter(after_loss);
    // If the handler of `closing` connects or closes, `turn` has moved on and `closed` would come
    // too late to mean anything.
    const unsigned mine = turn;
    tell(closing);
    if (mine == turn) tell(closed);
  }

  // Goes on from the address after the last one tried, and returns as soon as an attempt is under
  // way. If the first of two stays silent, lookOpened() comes back here after five seconds for the
  // second; when that fails too, none is left and the whole try has failed.
  void begin() {
    while (tried < address->all.size()) {
      const auto& [at, length] = address->all[tried++];
      shut();
      fd = ::socket(at.ss_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
      const int yes = 1;
      if (fd >= 0) setsockopt(fd, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
      state = opening;
      begun_at = now();
      if (fd >= 0 && (::connect(fd, reinterpret_cast<const sockaddr*>(&at), length) == 0 || errno == EINPROGRESS)) return;
    }
    failed();
  }
  void lookOpened() {
    pollfd wait{fd, POLLOUT, 0};
    if (::poll(&wait, 1, 0) == 0) {
      ++quiet;
      if (now() - begun_at > 5) begin();  // the system itself would try for two minutes, ever more seldom
      return;
    }
    // POLLOUT also comes when the attempt was refused; SO_ERROR tells the two apart.
    int error = 0;
    socklen_t size = sizeof error;
    if (getsockopt(fd, SOL_SOCKET, SO_ERROR, &error, &size) != 0 || error) return begin();
    state = open;
    tell(connected);
  }
  void flush() {
    while (!out.empty()) {
      const ssize_t sent = ::send(fd, out.data(), out.size(), MSG_NOSIGNAL);
      if (sent > 0)
        out.erase(0, size_t(sent));
      else if (errno != EINTR)
        return;  // a broken link shows when it is read
    }
  }
  void read() {
    // Shared by all links, so a handler's view holds only until the next recv(). Sixteen rounds of
    // 64 KiB make at most 1 MiB per poll.
    static char chunk[1 << 16];
    const unsigned mine = turn;
    for (int i = 0; i < 16 && mine == turn; ++i) {  // a flood must not hold up the frame
      const ssize_t got = ::recv(fd, chunk, sizeof chunk, 0);
      if (got > 0) {
        if (owner && owner->onData) {
          const auto call = owner->onData;
          guarded("socket data", call, std::string_view(chunk, size_t(got)));
        }
      } else if (got < 0 && (errno == EAGAIN || errno == EWOULDBLOCK)) {
        return;
      } else if (got == 0 || errno != EINTR) {
        return lost();
      }
    }
  }

  void serve() {
    const auto self = shared_from_this();  // a callback may end the socket
    // start() calls serve() itself. The lines below aren't alternatives: one poll may take a link
    // from lookup to reading, and each tests `state` anew because a handler may have changed it.
    if (state == waiting && now() >= again_at) return start();
    if (state == looking && address->ready) begin();
    if (state == opening) lookOpened();
    if (state == open) flush();
    if (state == open) read();
  }
  // `quiet` grows only in lookOpened(), so a lookup is busy until its answer is there, and
  // connecting for 50 polls, all addresses taken together.
  bool busy() const {
    if (state == waiting) return again_at <= now();
    if (state == looking || state == opening) return quiet < Socket::patience;
    if (state != open) return false;
    pollfd wait{fd, POLLIN, 0};
    return !out.empty() || ::poll(&wait, 1, 0) > 0;
  }

  static std::vector<Link*>& all() {
    static std::vector<Link*> links;
    return links;
  }
};

Socket::Socket() : link_(std::make_shared<Link>(this)) {
  Link::all().push_back(link_.get());
  link_->poller = poll([link = std::weak_ptr(link_)] {
    if (const auto held = link.lock()) held->serve();
  });
}
// May run inside one of the link's own handlers. serve() still holds the Link then, and the
// cleared owner and new `turn` keep the calls further up from using the Socket.
Socket::~Socket() {
  cancel(link_->poller);
  std::erase(Link::all(), link_.get());
  link_->owner = nullptr;
  ++link_->turn;
  link_->state = Link::idle;
  link_->shut();
}

void Socket::connect(std::string host, int port) {
  close();
  link_->host = std::move(host);
  link_->port = port;
  ++link_->turn;
  link_->state = Link::waiting;  // begins with the next poll, so its events never come before this returns
  link_->again_at = now();
}

void Socket::drop() {
  // Zero seconds of linger make the system reset the connection and discard what it hasn't sent.
  const linger at_once{1, 0};
  if (link_->fd >= 0) setsockopt(link_->fd, SOL_SOCKET, SO_LINGER, &at_once, sizeof at_once);
  link_->out.clear();
  close();
}

void Socket::close() {
  const auto link = link_;
  const bool was_open = link->state == Link::open;
  const unsigned mine = ++link->turn;
  link->state = Link::idle;
  // One last attempt: what the system doesn't take now is dropped by shut(). The handlers run
  // after that and already find the link closed.
  if (was_open) link->flush();
  link->shut();
  if (was_open) link->tell(closing);
  if (was_open && mine == link->turn) link->tell(closed);
}

bool Socket::isConnected() const { return link_->state == Link::open; }

void Socket::send(std::string_view bytes) {
  if (!isConnected()) return;
  link_->out += bytes;
  link_->flush();
}

void Socket::setRetry(float after_loss, float after_failure) {
  link_->after_loss = after_loss;
  link_->after_failure = after_failure;
}

bool Socket::anyBusy() {
  return std::ranges::any_of(Link::all(), [](const Link* link) { return link->busy(); });
}

}  // namespace stage
