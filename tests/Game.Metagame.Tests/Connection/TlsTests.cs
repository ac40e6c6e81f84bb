/*
 * Checks which certificates the client accepts, by a trusted certificate file and by memory of
 * earlier visits. The first test makes a real TLS connection to a listener on this machine; the
 * others call KnownServers directly. There Check judges a certificate and Confirm makes it
 * remembered, so a check alone leaves no trace. Visit does both with a new instance, which leaves
 * the file as the only memory between visits.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Game.Account.Connection;
using Game.Metagame.Connection;

namespace Game.Metagame.Tests.Connection;

[Trait("Starts", "servers")]
public sealed class TlsTests : ConnectionTest
{
    /// <summary>Another certificate for the same host name is not accepted.</summary>
    [Theory]
    [InlineData("right", "Connected")]
    [InlineData("other", "Failed")]
    [InlineData("damaged", "Failed")]
    public void Only_servers_with_the_right_certificate_are_trusted(string known, string news)
    {
        // Both certificates name localhost but have different keys, so only the certificate itself
        // can tell them apart.
        using var certificate = CreateCertificate();
        using var other = CreateCertificate();
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        // Runs beside the test and accepts a single connection; it has to be listening before the
        // client connects.
        Listen(listener, certificate).Forget();

        Directory.CreateDirectory(Runtime.Options.PersistentFolder);
        var file = Path.Combine(Runtime.Options.PersistentFolder, "ca.crt");
        // "right" stores the listener's own certificate and "other" the second one, while a lone
        // question mark is no certificate at all.
        File.WriteAllText(file, known == "damaged" ? "?" : (known == "right" ? certificate : other).ExportCertificatePem());
        Runtime.Set<IMetagameDialer>(new TlsDialer(new TrustedAuthority(file)));
        using var client = new MetagameClient("localhost", ((IPEndPoint)listener.LocalEndpoint).Port);
        client.Changed += (change, _) => News.Add($"{change}");
        client.Connect();
        Until(() => News.Count > 0);
        // Single also fails if the client reports more than one change by then.
        Assert.Equal(news, Assert.Single(News));
    }

    /// <summary>No authority signs the certificate of a friend's server, so the client remembers it.</summary>
    [Fact]
    public void A_known_server_is_not_taken_for_another()
    {
        using var certificate = CreateCertificate();
        using var other = CreateCertificate();
        var file = Path.Combine(Runtime.Options.PersistentFolder, "known-servers");
        Directory.CreateDirectory(Runtime.Options.PersistentFolder);

        // The login page of a hotel's network answers in place of the server, but does not let anybody in.
        new KnownServers(file).Check("friend", 1, other);
        // The first visit remembers the certificate and the second must find it in the file. The
        // unconfirmed check above must not have claimed the entry.
        for (var visit = 0; visit < 2; visit++)
            Visit(file, 1, certificate);

        // Another port of the same host has an entry of its own and may show another certificate.
        Visit(file, 2, other);
        var refusal = Assert.Throws<AuthenticationException>(() => new KnownServers(file).Check("friend", 1, other));
        Assert.Contains($"remove the line \"friend:1\" from {file}", refusal.Message, StringComparison.Ordinal);
        // Port 1 was visited first, so its entry is the first line. Removing it, as the message
        // advises, lets the other certificate in.
        File.WriteAllLines(file, File.ReadLines(file).Skip(1));
        Visit(file, 1, other);

        Visit(file, ConnectionSockets.Port, certificate);
        // The game's port and the chat port share one identity: what was confirmed for the first
        // binds the second.
        Assert.Throws<AuthenticationException>(() => new KnownServers(file).Check("friend", ConnectionSockets.ChatPort, other));
    }

    [Fact]
    public void A_link_leads_to_servers_that_the_player_knows_wherever_they_are()
    {
        using var certificate = CreateCertificate();
        using var other = CreateCertificate();
        var known = new KnownServers(Path.Combine(Runtime.Options.PersistentFolder, "known-servers"));
        known.Check("friend", ConnectionSockets.Port, certificate);
        known.Confirm("friend", ConnectionSockets.Port);
        // Set only after "friend" is confirmed. From here a new host name is accepted if its
        // certificate is already known, and a strange certificate is refused even at a first
        // visit.
        known.IsWary = true;
        known.Check("friend.example.org", ConnectionSockets.Port, certificate);
        Assert.Throws<AuthenticationException>(() => known.Check("stranger", ConnectionSockets.Port, other));
        Assert.Null(known.FindIdentity("stranger"));
    }

    /// <summary>The disk may be full, or the file with the known servers damaged.</summary>
    [Fact]
    public void A_server_that_could_not_be_remembered_is_no_stranger()
    {
        using var certificate = CreateCertificate();
        using var other = CreateCertificate();
        var file = Path.Combine(Runtime.Options.PersistentFolder, "known-servers");
        Visit(file, 1, certificate);
        // Keeps the first 40 characters, which cuts the entry short.
        File.WriteAllText(file, File.ReadAllText(file)[..40]);
        // The damaged entry must not lock the player out, and the visits must write it anew: the
        // check below refuses the other certificate again.
        for (var visit = 0; visit < 2; visit++)
            Visit(file, 1, certificate);

        Assert.Throws<AuthenticationException>(() => new KnownServers(file).Check("friend", 1, other));
        File.Delete(file);
        // A folder in place of the file can be neither read nor written as one, yet the visit must
        // not throw.
        Directory.CreateDirectory(file);
        Visit(file, 1, certificate);
    }

    private static void Visit(string file, int port, X509Certificate2 certificate)
    {
        var known = new KnownServers(file);
        known.Check("friend", port, certificate);
        known.Confirm("friend", port);
    }

    private async Task Listen(TcpListener listener, X509Certificate2 certificate)
    {
        var socket = await listener.AcceptSocketAsync();
        ConnectionSockets.Prepare(socket);
        // The stream owns the socket, so closing the one closes the other.
        var stream = new SslStream(new NetworkStream(socket, ownsSocket: true));
        await stream.AuthenticateAsServerAsync(certificate);
        await Accept(stream);
    }

    private X509Certificate2 CreateCertificate()
    {
        // A new key for each call makes every certificate different despite the equal names.
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName("localhost");
        request.CertificateExtensions.Add(names.Build());
        // Valid from a day before to a day after the runtime's time, so small differences between
        // clocks do not matter. The result includes the private key, which the server needs for
        // the handshake.
        return request.CreateSelfSigned(Runtime.Time.UtcNow.AddDays(-1), Runtime.Time.UtcNow.AddDays(1));
    }
}
