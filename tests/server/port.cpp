/*
 * Listens on a loopback TCP port without blocking and can imitate a slow, silent, closed or
 * breaking network. Each serve() accepts new callers, reads from them, sends what is due and
 * removes those who have left. Outgoing bytes go from say() into held, after their delay into out,
 * and from there to the socket.
 */
#include "server/port.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "stage/loop.h"

void Caller::say(std::string_view bytes) {
  // Never earlier than the words before it, so a shorter delay can't change the order: after 10.5,
  // one due at 10.2 waits until 10.5.
  const double due = std::max(stage::now() + port->delay, held.empty() ? 0 : held.back().due);
  held.push_back({due, std::string(bytes)});
}

Port::Port(int wanted) : number_(wanted) { open(); }
Port::~Port() {
  drop();
  shut();
}

void Port::open() {
  door_ = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  const int yes = 1;
  setsockopt(door_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in at{};
  at.sin_family = AF_INET;
  at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  at.sin_port = htons(uint16_t(number_));
  if (::bind(door_, reinterpret_cast<const sockaddr*>(&at), sizeof at) != 0) {
    // If the wanted port is taken, 0 lets the system choose one. The number is read back below,
    // and a later open() asks for it again.
    at.sin_port = 0;
    if (::bind(door_, reinterpret_cast<const sockaddr*>(&at), sizeof at) != 0) throw std::runtime_error("no free port");
  }
  if (::listen(door_, 64) != 0) throw std::runtime_error("nobody can be heard at the port");
  socklen_t size = sizeof at;
  getsockname(door_, reinterpret_cast<sockaddr*>(&at), &size);
  number_ = ntohs(at.sin_port);
}

void Port::shut() {
  if (door_ >= 0) ::close(std::exchange(door_, -1));
}

void Port::drop() {
  while (!callers.empty()) {
    std::list<Caller> one;
    // The caller leaves the list before onGone runs, so the callback no longer finds it there. Its
    // socket is closed after that.
    one.splice(one.begin(), callers, callers.begin());
    if (onGone) onGone(one.front());
    ::close(one.front().fd);
  }
}

// Polls with a timeout of 0, so it doesn't wait. During silence or closure there is nothing to do,
// whatever has arrived.
bool Port::busy() const {
  const auto now = stage::now();
  if (now < silent_until || now < closed_until) return false;
  pollfd wait{door_, POLLIN, 0};
  if (::poll(&wait, 1, 0) > 0) return true;
  return std::ranges::any_of(callers, [=](const Caller& caller) {
    pollfd talk{caller.fd, POLLIN, 0};
    return (!caller.out.empty() && caller.free_at <= now) || (!caller.held.empty() && caller.held.front().due <= now) ||
           (!caller.leaving && ::poll(&talk, 1, 0) > 0);
  });
}

void Port::accept() {
  for (int fd; (fd = ::accept4(door_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;) {
    const int yes = 1;
    setsockopt(fd, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    // A std::list keeps each caller at its address while others come and go, so pointers to it
    // stay valid.
    callers.emplace_back();
    callers.back().fd = fd;
    callers.back().port = this;
  }
}

void Port::hear(Caller& caller) {
  static char chunk[1 << 16];
  // At most 16 reads of 64 KiB, 1 MiB a round, so that one caller can't hold up the rest.
  for (int i = 0; i < 16; ++i) {
    const ssize_t got = ::recv(caller.fd, chunk, sizeof chunk, 0);
    if (got > 0) {
      caller.in.append(chunk, size_t(got));
    } else if (got < 0 && errno == EINTR) {
      continue;
    } else {
      if (got == 0 || errno != EAGAIN) {
        caller.leaving = true;
        caller.held.clear();
        caller.out.clear();
      }
      break;
    }
  }
  // Bytes that came before a hang-up are still handed on.
  if (!caller.in.empty() && onData) stage::guarded("server", onData, caller);
}

void Port::flush(Caller& caller) {
  while (!caller.held.empty() && caller.held.front().due <= stage::now()) {
    caller.out += caller.held.front().bytes;
    caller.held.pop_front();
  }
  if (caller.out.empty() || caller.free_at > stage::now()) return;
  size_t size = piece ? std::min(piece, caller.out.size()) : caller.out.size();
  if (rate > 0) {
    // At most a tenth of a second's worth: a rate of 1000 sends 100 bytes and then rests for 0.1
    // s. Rounding up keeps a tiny rate from sending nothing.
    size = std::min(size, size_t(std::ceil(rate / 10)));
    caller.free_at = stage::now() + double(size) / rate;
  }
  if (cut_after >= 0) size = std::min(size, size_t(cut_after));
  const ssize_t sent = size ? ::send(caller.fd, caller.out.data(), size, MSG_NOSIGNAL) : 0;
  if (sent > 0)
    caller.out.erase(0, size_t(sent));
  else if (sent < 0 && errno != EAGAIN && errno != EINTR) {
    caller.leaving = true;
    caller.held.clear();
    caller.out.clear();
  }
  // The bytes left before the break are shared by all callers: of 100, a send of 60 leaves 40.
  // Whoever uses up the last is cut off, and -1 switches the break off.
  if (cut_after >= 0 && (cut_after -= std::max<ssize_t>(sent, 0)) <= 0) {
    cut_after = -1;
    caller.leaving = true;
    caller.held.clear();
    caller.out.clear();
  }
}

void Port::serve() {
  const auto now = stage::now();
  if (now < closed_until) {
    drop();
    return shut();
  }
  if (door_ < 0) open();
  if (now < silent_until) return;
  // The first round after a silence drops everybody who was connected, once.
  if (silent_until > 0) {
    silent_until = 0;
    drop();
  }
  accept();
  for (auto caller = callers.begin(); caller != callers.end();) {
    if (!caller->leaving) hear(*caller);
    flush(*caller);
    // A leaving caller is no longer read, but stays until its last bytes are sent.
    if (caller->leaving && caller->out.empty() && caller->held.empty()) {
      if (onGone) onGone(*caller);
      ::close(caller->fd);
      caller = callers.erase(caller);
    } else {
      ++caller;
    }
  }
}
