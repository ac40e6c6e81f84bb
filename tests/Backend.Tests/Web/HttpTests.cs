/*
 * Checks the server's HTTP side: who may call, how requests are taken apart, and when connections
 * end. The small pages at the end of the class are the routes under test, and Configure registers
 * them together with a short pause limit. Client sends well-formed requests over TLS, while Send
 * writes raw text to the same port for what an HTTP client would refuse to send. Both open the
 * listener on first use through Port. The test of Callers needs no listener and works on that
 * class alone.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Backend.Hosting;
using Backend.Storage;
using Backend.Web;
using Game.Account.Connection;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Web;

public sealed class HttpTests : ServerTest
{
    /// <summary>
    /// Short, because one test has to wait until an idle connection is closed, but long enough for
    /// the other requests.
    /// </summary>
    private static readonly TimeSpan LongestPause = TimeSpan.FromSeconds(2);

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("http");
    private AccountListener? _listener;
    private HttpClient? _client;

    /// <summary>
    /// The certificate comes from the test's own new folder, so the client accepts whatever is
    /// presented instead of checking who issued it.
    /// </summary>
    private HttpClient Client => _client ??= new HttpClient(new SocketsHttpHandler { SslOptions = { RemoteCertificateValidationCallback = static (_, _, _, _) => true } })
    {
        BaseAddress = new Uri($"https://127.0.0.1:{Port}"),
    };

    /// <summary>
    /// Port 0 lets the system choose a free port, so the number is known only once the listener is
    /// open. Later reads return the same listener's port.
    /// </summary>
    private int Port => (_listener ??= new AccountListener(Server, new ServerSecrets(_folder.FullName).LoadCertificate(), port: 0)).Port;

    /// <summary>
    /// Goes from the outside in: the client lets go of its connections, then the listener closes,
    /// and the server behind it ends last.
    /// </summary>
    public override async ValueTask DisposeAsync()
    {
        _client?.Dispose();
        _listener?.Dispose();
        _folder.Delete(recursive: true);
        await base.DisposeAsync();
    }

    [Fact]
    public async Task A_request_is_the_players_whose_pass_it_carries()
    {
        var (ann, bob) = (await Login(), await Login());
        // A pass binds a token, a player and an address. The refused cases below break one of
        // these each, or carry no readable pass at all.
        var pass = PlayerPass.Create(ann.Welcome.Token, ann.Id, "/test/name");
        var encoded = Convert.ToBase64String(Encoding.UTF8.GetBytes(pass));
        foreach (var (login, status) in new[]
        {
            ("Bearer", HttpStatusCode.Unauthorized),
            ("Bearer " + PlayerPass.Create(bob.Welcome.Token, ann.Id, "/test/name"), HttpStatusCode.Unauthorized),
            ("Bearer " + PlayerPass.Create(ann.Welcome.Token, ann.Id, "/test/other"), HttpStatusCode.Unauthorized),
            ("Basic %%%", HttpStatusCode.Unauthorized),
            ("Bearer " + pass, HttpStatusCode.OK),
            ("Bearer " + encoded, HttpStatusCode.OK),
            ("Basic " + encoded, HttpStatusCode.OK),
            (pass, HttpStatusCode.OK),
        })
        {
            // The address names Bob each time, so a server that believed the query instead of the
            // pass would rename him. The unknown field in the body must not cause a refusal.
            using var request = new HttpRequestMessage(HttpMethod.Patch, "/test/name?id=" + bob.Id) { Content = new StringContent("""{"parameter": "Ann", "unknown": 1}""") };
            // Some of these values are malformed on purpose, and the normal way of adding a header
            // would reject them.
            request.Headers.TryAddWithoutValidation("Authorization", login);
            Assert.Equal(status, (await Client.SendAsync(request)).StatusCode);
        }

        // The accepted requests have renamed the owner of the pass, and nobody has renamed Bob.
        Assert.Equal("Ann", await ann.Look(static account => account.Player.Data.Name));
        Assert.NotEqual("Ann", await bob.Look(static account => account.Player.Data.Name));
    }

    [Fact]
    public async Task Bodies_of_any_type_queries_and_headers_arrive()
    {
        // The length is exactly the most that EchoPage accepts. The cast wraps after 255, so all
        // byte values occur, including zero and those that are not text.
        byte[] bytes = [.. Enumerable.Range(0, 100_000).Select(static i => (byte)i)];
        using var request = new HttpRequestMessage(HttpMethod.Post, "/test/echo/a%20b?x=1%262&y=c+d") { Content = new ByteArrayContent(bytes), Headers = { { "X-Mark", "here" } } };
        using var answer = await Client.SendAsync(request);
        // The query has to be split before it is decoded: "1%262" becomes "1&2" and must not end
        // at its "&". A plus sign becomes a space.
        Assert.Equal("a b|1&2|c d|here", answer.Content.Headers.ContentType!.Parameters.Single().Value!.Trim('"'));
        Assert.Equal(bytes, await answer.Content.ReadAsByteArrayAsync());
    }

    [Theory]
    [InlineData("GET", "/test/none", 0, HttpStatusCode.NotFound)]
    [InlineData("GET", "/test/echo/", 0, HttpStatusCode.MethodNotAllowed)]
    [InlineData("PATCH", "/test/echo/", 10, HttpStatusCode.MethodNotAllowed)]
    [InlineData("POST", "/test/echo/", 200_000, HttpStatusCode.RequestEntityTooLarge)]
    [InlineData("GET", "/test/refusal", 0, HttpStatusCode.Conflict)]
    public async Task Who_asks_for_what_he_cannot_have_hears_why(string method, string address, int length, HttpStatusCode status)
    {
        using var request = new HttpRequestMessage(new HttpMethod(method), address) { Content = length > 0 ? new ByteArrayContent(new byte[length]) : null };
        // 200,000 bytes are twice what the route allows, hence 413. A known address with the wrong
        // method gives 405, an unknown one 404.
        Assert.Equal(status, (await Client.SendAsync(request)).StatusCode);
        // A refusal, even of a body that is too long, must not keep the next request from being
        // answered.
        Assert.Equal(HttpStatusCode.OK, (await Client.PostAsync("/test/echo/", null)).StatusCode);
    }

    /// <summary>Servers that accept these requests are open to request smuggling.</summary>
    [Theory]
    [InlineData("GET /test/none HTTP/1.1\r\n\r\nGET /test/none HTTP/1.1\r\nConnection: close\r\n\r\n", "404 404")]
    [InlineData("POST /test/echo/ HTTP/1.1\r\nContent-Length: 3\r\nContent-Length: 0\r\n\r\nabc", "400")]
    [InlineData("POST /test/echo/ HTTP/1.1\r\nContent-Length: +3\r\n\r\nabc", "400")]
    [InlineData("POST /test/echo/ HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n0\r\n\r\n", "411")]
    [InlineData("POST /test/echo/ HTTP/1.1\r\nContent-Length : 3\r\n\r\nabc", "400")]
    [InlineData("GET /test/none HTTP/1.1\r\nX: a\nContent-Length: 3\r\n\r\n", "400")]
    [InlineData("GET http://elsewhere/ HTTP/1.1\r\n\r\n", "400")]
    [InlineData("GET / HTTP/1.0\r\n\r\n", "404")]
    [InlineData("NONSENSE\r\n\r\n", "400")]
    public async Task Requests_end_where_they_say(string sent, string statuses)
    {
        var answers = await Send(sent);
        // Takes the three digits after each status line, so the number of answers counts as well.
        // With the lengths 3 and 0 in one head, a server that believed the 0 would take "abc" for
        // the start of another request.
        Assert.Equal(statuses, string.Join(' ', answers.Split("HTTP/1.1 ").Skip(1).Select(static answer => answer[..3])));
    }

    [Fact]
    public async Task A_head_without_end_is_not_read_to_the_end()
    {
        // No empty line ever ends this head, so the answer has to come from its length alone.
        Assert.StartsWith("HTTP/1.1 431", await Send("GET / HTTP/1.1\r\nX: " + new string('x', 20_000)));
    }

    /// <summary>The second request is there when the pause begins, and its answer takes longer than the pause.</summary>
    [Fact]
    public async Task A_connection_without_requests_ends_but_not_during_an_answer()
    {
        // Send returns only when the server closes the connection, so the test also shows that
        // this happens. The slow answer takes 4 seconds, twice the allowed pause, and still has to
        // arrive.
        var answers = await Send("GET /test/none HTTP/1.1\r\n\r\nGET /test/slow HTTP/1.1\r\n\r\n", isOver: false);
        Assert.Equal(["404", "200"], answers.Split("HTTP/1.1 ").Skip(1).Select(static answer => answer[..3]));
    }

    /// <summary>An address with many connections must not take those of other addresses.</summary>
    [Fact]
    public void Whoever_has_most_connections_gives_way()
    {
        var callers = new Callers(new AccountLimits { Connections = 15 }, TimeSpan.FromHours(1), TimeProvider.System);
        var honest = Come("10.0.0.1");
        CancellationTokenSource[] greedy = [.. Enumerable.Range(0, 5).Select(i => Come($"2001:db8::{i}"))];
        // The five neighbouring addresses count as one origin. It loses three connections and
        // keeps two, among them the newest, while the single connection from elsewhere stays.
        Assert.True(SpinWait.SpinUntil(() => greedy.Count(static one => one.IsCancellationRequested) == 3, TimeSpan.FromSeconds(60)));
        Assert.False(honest.IsCancellationRequested || greedy[^1].IsCancellationRequested);

        CancellationTokenSource Come(string address) => callers.Add(Origin.Of(IPAddress.Parse(address)), CancellationToken.None).Ending;
    }

    /// <param name="isOver">Whether the client announces that it sends nothing more. Otherwise it waits until the server closes the connection.</param>
    private async Task<string> Send(string text, bool isOver = true)
    {
        using var client = new TcpClient();
        await client.ConnectAsync(IPAddress.Loopback, Port);
        var stream = client.GetStream();
        await stream.WriteAsync(Encoding.ASCII.GetBytes(text));
        // Closes only the sending direction, so the answers can still be read.
        if (isOver)
            client.Client.Shutdown(SocketShutdown.Send);

        // Reads until the server closes the connection, so a server that kept it open would hold
        // up the test.
        return await new StreamReader(stream).ReadToEndAsync();
    }

    /// <summary>
    /// Of these pages, only NamePage asks for a Visit, and with it for a player's pass. The others
    /// are called without one.
    /// </summary>
    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with
    {
        HttpRoutes = new HttpRoutes([typeof(NamePage), typeof(EchoPage), typeof(RefusingPage), typeof(SlowPage)]),
        Limits = new AccountLimits { LongestPause = LongestPause },
    };

    private sealed class NamePage(Visit visit) : IHttpHandler
    {
        [HttpRoute("PATCH", "/test/name")]
        public async Task<HttpAnswer> Change(HttpCall call)
        {
            visit.Account.Player.Data.Name = call.Read<DefaultArgs>().Parameter;
            visit.Account.Player.Touch();
            return HttpAnswer.Of(new DefaultAnswer());
        }
    }

    private sealed class EchoPage(World world) : IHttpHandler
    {
        /// <summary>
        /// The address ends with a slash, so whatever follows it arrives as Rest.
        /// </summary>
        [HttpRoute("POST", "/test/echo/", MostBytes = 100_000)]
        public async Task<HttpAnswer> Repeat(HttpCall call)
        {
            // Changes nothing, but puts a wait before the body is used, so the body has to remain
            // intact until then.
            await world.Do(static _ => true);
            return new HttpAnswer(200, $"text/plain; all=\"{call.Rest}|{call.Query.GetValueOrDefault("x")}|{call.Query.GetValueOrDefault("y")}|{call.Headers.GetValueOrDefault("x-mark")}\"", call.Body);
        }
    }

    private sealed class RefusingPage(Transaction transaction) : IHttpHandler
    {
        /// <summary>
        /// The exception's code, not a returned answer, has to become the status 409.
        /// </summary>
        [HttpRoute("GET", "/test/refusal")]
        public async Task<HttpAnswer> Refuse(HttpCall call) => throw new RequestException(QuenzaCodes.Conflict, $"not at {transaction.Now}");
    }

    private sealed class SlowPage(World world) : IHttpHandler
    {
        [HttpRoute("GET", "/test/slow")]
        public async Task<HttpAnswer> Think(HttpCall call)
        {
            // Taken from the server's own limit, so that the answer outlasts the pause whatever
            // its length.
            await Task.Delay(2 * world.Options.Limits.LongestPause);
            return HttpAnswer.Of(new DefaultAnswer());
        }
    }
}
