/*
 * Runs an account server with its own certificate on a free port and asks it over HTTPS, after the
 * game client has or has not visited it. The certificate, the remembered servers and the popups
 * lie in one temporary folder. One KnownServers instance serves both the game connection and the
 * web requests, so a visit by the first opens the way for the second. Visit makes that connection,
 * and Ask sends a web request and returns it whether it succeeded or failed.
 */
using System.Security.Cryptography.X509Certificates;
using Backend.Hosting;
using Backend.Web;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.LiveOps.Popups;
using Game.Metagame.Connection;
using Protos;

namespace Game.Metagame.Tests.Connection;

/// <summary>A friend's server also answers by HTTP. No authority has signed its certificate; the client remembers it from the first visit.</summary>
[Trait("Starts", "servers")]
public sealed class OwnWebTests : ConnectionTest
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("web");
    private readonly X509Certificate2 _certificate;
    private readonly AccountServer _server;
    private readonly AccountListener _listener;
    private readonly KnownServers _trust;

    public OwnWebTests()
    {
        _server = new AccountServer(new AccountServerOptions(new ConfigGameInfo()) { Files = new EditedFiles(_folder.FullName, static _ => null) });
        _certificate = new ServerSecrets(_folder.FullName).LoadCertificate();
        // Port 0 lets the system choose a free port, which the tests read from the listener.
        _listener = new AccountListener(_server, _certificate, port: 0);
        Runtime.Set<IServerTrust>(_trust = new KnownServers(Path.Combine(_folder.FullName, "known")));
    }

    public override void Dispose()
    {
        // The base goes first and the folder last, after the listener and the server that use its
        // files.
        base.Dispose();
        _listener.Dispose();
        _server.DisposeAsync().AsTask().Wait();
        _certificate.Dispose();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public void It_is_trusted_by_the_certificate_that_it_showed_at_the_first_visit()
    {
        // Dialing alone completes the TLS handshake but does not make the server known, so the web
        // request still fails.
        using (Wait(new TlsDialer(_trust).Dial("localhost", _listener.Port, CancellationToken.None)))
            Assert.Equal(WebResult.ConnectionError, Ask().Result);

        Visit();
        Assert.Equal(WebResult.Success, Ask().Result);
        using var other = new ServerSecrets(Path.Combine(_folder.FullName, "other")).LoadCertificate();
        using var impostor = new AccountListener(_server, other, port: 0);
        // The remembered entry is moved to the impostor's port. Otherwise the impostor would be
        // refused as a server never visited, not as one with a changed certificate. The colon and
        // the space keep the replacement from matching part of a longer number.
        File.WriteAllText(Path.Combine(_folder.FullName, "known"), File.ReadAllText(Path.Combine(_folder.FullName, "known")).Replace($":{_listener.Port} ", $":{impostor.Port} "));
        var refused = Ask(impostor.Port);
        Assert.Equal((WebResult.ConnectionError, true), (refused.Result, refused.Error!.Contains("Another server answers", StringComparison.Ordinal)));
    }

    [Fact]
    public void Popups_come_from_there_with_their_pictures()
    {
        var summer = Directory.CreateDirectory(Path.Combine(_folder.FullName, "popups", "summer")).FullName;
        File.WriteAllText(Path.Combine(summer, "en.html"), "<img src='sun.png'>");
        File.WriteAllText(Path.Combine(summer, "sun.png"), "sun");
        Visit();
        var service = new ApiClient($"https://localhost:{_listener.Port}", "1", 1);
        // "summer" has only an English page and is still found for "tr"; "lost" has no folder and
        // is left out, hence a single popup.
        var popup = Assert.Single(Wait(service.GetPopupsById(["summer", "lost"], "tr")));
        var file = Path.Combine(_folder.FullName, "copy.png");
        // Null means that the download reported no error. The picture's relative name has become a
        // URL that can be fetched.
        Assert.Null(Wait(service.DownloadImage(Assert.Single(popup.Images!).Url!, file)));
        Assert.Equal("sun", File.ReadAllText(file));
    }

    private void Visit()
    {
        Runtime.Set<IMetagameDialer>(new TlsDialer(_trust));
        using var client = new MetagameClient("localhost", _listener.Port);
        client.Connect();
        Until(() => client.IsConnected);
    }

    private WebRequest Ask(int port = 0)
    {
        // The path holds the hash of an empty configuration's text, the same configuration that
        // the server was created with, so the server can answer it.
        var request = WebRequest.Get($"https://localhost:{(port == 0 ? _listener.Port : port)}/config/{ConfigText.HashOf(new ConfigGameInfo().ToString())}").Send();
        Until(() => request.IsDone);
        return request;
    }
}
