#include "stage/web.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cctype>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <thread>
#include <utility>

#include "stage/aside.h"
#include "stage/loop.h"

namespace stage {

namespace {

// How many polls in a row may bring nothing before a wait counts as the peer's silence and no more as bytes under way.
constexpr int kPatience = 50;

constexpr double kWhole = 12;        // seconds for an answer that is kept in memory
constexpr size_t kMemory = 1 << 20;  // and its bytes

// ---- Web requests ----

struct Fetch {
  int id = 0;
  WebRequest request;
  std::function<void(const WebAnswer&)> done;
  CURL* easy = nullptr;
  std::string url, fields;  // curl reads them for as long as it works
  std::string body;
  // A file grows as FILE.part. What has come stays there after a failure, and the next request goes on behind it.
  std::FILE* file = nullptr;
  size_t had = 0, received = 0;  // bytes from before; all of them
  double begun_at = 0, moved_at = 0;
  curl_off_t seen = -1;
  int quiet = 0;

  ~Fetch() {
    if (easy) {
      curl_multi_remove_handle(multi(), easy);
      curl_easy_cleanup(easy);
    }
    shut(received);
  }
  std::string part() const { return request.file + ".part"; }
  bool open() {
    std::error_code none;
    const auto size = std::filesystem::file_size(part(), none);
    received = had = none ? 0 : size_t(size);
    return file = std::fopen(part().c_str(), "ab");
  }
  bool shut(bool keep) {  // false: the disk is full
    if (!file) return true;
    const bool written = std::fclose(std::exchange(file, nullptr)) == 0;
    if (!keep) std::remove(part().c_str());
    return written;
  }
  long status() const {
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    return status;
  }
  bool tooLong() const { return received > (request.file.empty() ? std::min(request.most, kMemory) : request.most); }
  static CURLM* multi() {
    static CURLM* const made = [] {
      curl_global_init(CURL_GLOBAL_DEFAULT);
      return curl_multi_init();
    }();
    return made;
  }
};
std::vector<std::shared_ptr<Fetch>> fetches;
int last_fetch = 0;

constexpr long whole = 200, rest = 206, nothing_behind_it = 416;

size_t take(const char* bytes, size_t, size_t size, void* into) {
  auto& fetch = *static_cast<Fetch*>(into);
  if (fetch.file && fetch.status() != whole && fetch.status() != rest) return size;  // an excuse, and no file
  if (fetch.had && fetch.status() == whole) {
    fetch.shut(false);
    if (!fetch.open()) return 0;
  }
  fetch.received += size;
  if (fetch.tooLong()) return 0;
  if (fetch.file) return std::fwrite(bytes, 1, size, fetch.file);
  fetch.body.append(bytes, size);
  return size;
}

curl_off_t number(CURL* easy, CURLINFO what) {
  curl_off_t value = 0;
  curl_easy_getinfo(easy, what, &value);
  return value;
}

void finish(const std::shared_ptr<Fetch>& fetch, CURLcode code, const char* error) {
  if (!std::erase(fetches, fetch)) return;
  WebAnswer answer;
  long status = 0;
  if (code == CURLE_OK)
    status = fetch->status();
  else
    answer.error = error;
  if (fetch->file) {
    if (status == rest) status = whole;
    std::error_code failure;
    const bool written = fetch->shut(status == whole || (fetch->received && !fetch->tooLong() && status != nothing_behind_it));
    if (written && status == whole) std::filesystem::rename(fetch->part(), fetch->request.file, failure);
    if (!written || failure) {
      status = 0;
      answer.error = "the file can't be written";
    }
  }
  answer.status = int(status);
  if (status) answer.body = std::move(fetch->body);
  if (fetch->done) guarded("web answer", fetch->done, answer);
}

void serveFetches() {
  if (fetches.empty()) return;
  int running;
  curl_multi_perform(Fetch::multi(), &running);
  int left;
  while (const CURLMsg* message = curl_multi_info_read(Fetch::multi(), &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    const CURLcode code = message->data.result;
    const auto walk = fetches;
    for (const auto& fetch : walk)
      if (fetch->easy == message->easy_handle) {
        finish(fetch, code, fetch->tooLong() ? "the answer is too long" : curl_easy_strerror(code));
        break;
      }
  }
  const auto walk = fetches;
  for (const auto& fetch : walk) {
    if (std::find(fetches.begin(), fetches.end(), fetch) == fetches.end()) continue;  // cancelled in a callback of this round
    long head = 0, asked = 0;
    curl_easy_getinfo(fetch->easy, CURLINFO_HEADER_SIZE, &head);
    curl_easy_getinfo(fetch->easy, CURLINFO_REQUEST_SIZE, &asked);
    const curl_off_t got = number(fetch->easy, CURLINFO_SIZE_DOWNLOAD_T);
    const curl_off_t seen = got + head + asked + number(fetch->easy, CURLINFO_SIZE_UPLOAD_T) + number(fetch->easy, CURLINFO_CONNECT_TIME_T);
    if (std::exchange(fetch->seen, seen) != seen) {
      fetch->moved_at = now();
      fetch->quiet = 0;
      const curl_off_t total = number(fetch->easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
      if (got + curl_off_t(fetch->had) > 0 && fetch->request.progress)
        guarded("web progress", fetch->request.progress, double(got) + double(fetch->had), total > 0 ? double(total) + double(fetch->had) : 0);
    } else {
      ++fetch->quiet;
    }
    const bool slow = !fetch->file && now() - fetch->begun_at > kWhole;
    if (slow || now() - fetch->moved_at > fetch->request.seconds) finish(fetch, CURLE_OPERATION_TIMEDOUT, "no answer in time");
  }
}

}  // namespace

int fetch(WebRequest request, std::function<void(const WebAnswer&)> done) {
  [[maybe_unused]] static const int poller = poll(serveFetches);
  auto made = std::make_shared<Fetch>();
  made->id = ++last_fetch;
  made->request = std::move(request);
  made->done = std::move(done);
  made->begun_at = made->moved_at = now();
  made->url = made->request.url;
  CURL* easy = made->easy = curl_easy_init();
  curl_easy_setopt(easy, CURLOPT_URL, made->url.c_str());
  curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(easy, CURLOPT_NOPROXY, "127.0.0.1,localhost");
  curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // a name that is still looked up when we give up must not hold the frame
  curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
  if (made->request.file.empty()) curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");    // a file is as long as announced
  curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, long(made->request.seconds * 1000));  // half of it for a name's first address
  curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, take);
  curl_easy_setopt(easy, CURLOPT_WRITEDATA, made.get());
  if (!made->request.form.empty()) {
    for (const auto& [name, value] : made->request.form) made->fields += (made->fields.empty() ? "" : "&") + escaped(name) + "=" + escaped(value);
    curl_easy_setopt(easy, CURLOPT_POSTFIELDS, made->fields.c_str());
    curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE, long(made->fields.size()));
  }
  fetches.push_back(made);
  const int id = made->id;
  if (!made->request.file.empty() && !made->open()) {
    after(0, [made] { finish(made, CURLE_WRITE_ERROR, "the file can't be written"); });
    return id;
  }
  if (made->had) curl_easy_setopt(easy, CURLOPT_RANGE, (std::to_string(made->had) + "-").c_str());
  curl_multi_add_handle(Fetch::multi(), easy);
  return id;
}

void cancelFetch(int request) {
  std::erase_if(fetches, [=](const auto& fetch) { return fetch->id == request; });
}

size_t fetching() { return fetches.size(); }

std::string escaped(std::string_view text) {
  std::string out;
  for (const unsigned char c : text) {
    if (std::isalnum(c) || c == '-' || c == '_' || c == '.' || c == '~') {
      out += char(c);
    } else {
      char code[4];
      std::snprintf(code, sizeof code, "%%%02X", c);
      out += code;
    }
  }
  return out;
}

// ---- The TCP link ----

namespace {

// Names are looked up beside the frame loop; a number is known at once.
struct Address {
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
    const unsigned mine = turn;
    tell(closing);
    if (mine == turn) tell(closed);
  }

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
    if (state == waiting && now() >= again_at) return start();
    if (state == looking && address->ready) begin();
    if (state == opening) lookOpened();
    if (state == open) flush();
    if (state == open) read();
  }
  bool busy() const {
    if (state == waiting) return again_at <= now();
    if (state == looking || state == opening) return quiet < kPatience;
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

void Socket::close() {
  const auto link = link_;
  const bool was_open = link->state == Link::open;
  const unsigned mine = ++link->turn;
  link->state = Link::idle;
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

bool bytesUnderWay() {
  for (const auto* link : Socket::Link::all())
    if (link->busy()) return true;
  for (const auto& fetch : fetches)
    if (fetch->quiet < kPatience) return true;
  return working();
}

}  // namespace stage
