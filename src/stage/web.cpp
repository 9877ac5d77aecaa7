/*
 * Carries web requests along in steps of the frame loop. fetch() puts a Fetch into `fetches` and
 * its handle into the shared multi handle; serveFetches(), polled from the first request on, lets
 * curl work, and curl hands the bytes to take(). Whether a request succeeds, fails or stalls,
 * finish() ends it: it strikes the Fetch from the list, settles its file and calls `done`. The
 * last reference to a Fetch takes its handle out of curl.
 */
#include "stage/web.h"

#include <curl/curl.h>

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <filesystem>
#include <utility>

#include "stage/aside.h"
#include "stage/loop.h"
#include "stage/socket.h"

namespace stage {

namespace {

constexpr double longest = 12;       // seconds for an answer that is kept in memory
constexpr size_t largest = 1 << 20;  // and its bytes

// curl holds a bare pointer to it as the target of take(), so it must stay at one address until
// the destructor has taken the handle out.
struct Fetch {
  WebRequest request;
  std::function<void(const WebAnswer&)> done;
  CURL* easy = nullptr;
  std::string url, fields;  // curl reads them for as long as it works
  std::string body;
  // A file grows as FILE.part. What has come stays there after a failure, and the next request goes on behind it.
  std::FILE* file = nullptr;
  // `received` starts at `had`, so the limit in tooLong() covers both: 300 bytes from before and
  // 200 new ones make 500.
  size_t had = 0, received = 0;  // bytes from before; all of them
  double begun_at = 0, moved_at = 0;
  // Below what the sum can be, so the first look counts as movement.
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
  // A full disk may show only here, when the buffer is flushed. The exchange leaves null behind,
  // so a second call does nothing and returns true.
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
  bool tooLong() const { return received > (request.file.empty() ? std::min(request.most, largest) : request.most); }
  static CURLM* multi() {
    static CURLM* const made = [] {
      curl_global_init(CURL_GLOBAL_DEFAULT);
      return curl_multi_init();
    }();
    return made;
  }
};
std::vector<std::shared_ptr<Fetch>> fetches;

constexpr long whole = 200, rest = 206, nothing_behind_it = 416;

// A return other than `size` makes curl stop with CURLE_WRITE_ERROR; finish() tells a full disk
// from too long an answer by asking tooLong() again.
size_t take(const char* bytes, size_t, size_t size, void* into) {
  auto& fetch = *static_cast<Fetch*>(into);
  if (fetch.file && fetch.status() != whole && fetch.status() != rest) return size;  // an excuse, and no file
  // A 200 to a request for the rest means the server sends all of it from the beginning, so the
  // old part is dropped. open() then sets `had` to 0, and this happens once.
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

// Takes a reference, so callers pass one from a copy and not an element of `fetches`, which the
// erase would move. A second call finds nothing and calls no one.
void finish(const std::shared_ptr<Fetch>& fetch, CURLcode code, const char* error) {
  if (!std::erase(fetches, fetch)) return;
  WebAnswer answer;
  long status = 0;
  answer.code = code;
  if (code == CURLE_OK)
    status = fetch->status();
  else
    answer.error = error;
  answer.full = code == CURLE_WRITE_ERROR && !fetch->tooLong();
  if (fetch->file) {
    if (status == rest) status = whole;
    std::error_code failure;
    // Without success the part is kept if it has bytes to go on from. A 416 says that nothing lies
    // behind them, so the part is removed and the next request starts at zero.
    const bool written = fetch->shut(status == whole || (fetch->received && !fetch->tooLong() && status != nothing_behind_it));
    if (written && status == whole) std::filesystem::rename(fetch->part(), fetch->request.file, failure);
    if (!written || failure) {
      status = 0;
      answer.error = "the file can't be written";
      answer.full = true;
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
    // A copy, because `done` may call fetch() and grow the list; it also keeps the Fetch alive
    // until the message has been used.
    const auto walk = fetches;
    for (const auto& fetch : walk)
      if (fetch->easy == message->easy_handle) {
        finish(fetch, code, fetch->tooLong() ? "the answer is too long" : curl_easy_strerror(code));
        break;
      }
  }
  const auto walk = fetches;
  for (const auto& fetch : walk) {
    long head = 0, asked = 0;
    curl_easy_getinfo(fetch->easy, CURLINFO_HEADER_SIZE, &head);
    curl_easy_getinfo(fetch->easy, CURLINFO_REQUEST_SIZE, &asked);
    const curl_off_t got = number(fetch->easy, CURLINFO_SIZE_DOWNLOAD_T);
    const curl_off_t grown = fetch->file ? got >> 10 : got;  // a file that trickles would never be whole
    const curl_off_t seen = grown + head + asked + number(fetch->easy, CURLINFO_SIZE_UPLOAD_T) + number(fetch->easy, CURLINFO_CONNECT_TIME_T);
    if (std::exchange(fetch->seen, seen) != seen) {
      fetch->moved_at = now();
      fetch->quiet = 0;
      // A resumed answer announces only the rest: with 300 bytes from before and 200 of 700 come,
      // progress is told 500 of 1000.
      const curl_off_t total = number(fetch->easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
      if (got + curl_off_t(fetch->had) > 0 && fetch->request.progress)
        guarded("web progress", fetch->request.progress, double(got) + double(fetch->had), total > 0 ? double(total) + double(fetch->had) : 0);
    } else {
      ++fetch->quiet;
    }
    const bool slow = !fetch->file && now() - fetch->begun_at > longest;
    if (slow || now() - fetch->moved_at > fetch->request.seconds) finish(fetch, CURLE_OPERATION_TIMEDOUT, "no answer in time");
  }
}

}  // namespace

void fetch(WebRequest request, std::function<void(const WebAnswer&)> done) {
  [[maybe_unused]] static const int poller = poll(serveFetches);
  auto made = std::make_shared<Fetch>();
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
  if (!made->request.file.empty() && !made->open()) {
    // Put off, so that `done` isn't called from inside fetch().
    after(0, [made] { finish(made, CURLE_WRITE_ERROR, "the file can't be written"); });
    return;
  }
  if (made->had) curl_easy_setopt(easy, CURLOPT_RANGE, (std::to_string(made->had) + "-").c_str());
  curl_multi_add_handle(Fetch::multi(), easy);
}

size_t fetching() { return fetches.size(); }

// Goes byte by byte, so a letter in UTF-8 gives one code for each byte: é becomes %C3%A9.
// Unsigned, since isalnum() must not get a negative value.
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

// A request that has been silent for Socket::patience looks in a row no longer counts, or a test's
// clock could never reach its timeout.
bool bytesUnderWay() {
  const bool asked = std::ranges::any_of(fetches, [](const auto& fetch) { return fetch->quiet < Socket::patience; });
  return asked || Socket::anyBusy() || working();
}

}  // namespace stage
