using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Game.Account.Connection;
using Game.Metagame.Connection;

namespace Game.Metagame.Tests.Connection;

public sealed class TlsTests : ConnectionTest
{
    /// <summary>A certificate of the same name is not enough.</summary>
    [Theory]
    [InlineData(true, "Connected")]
    [InlineData(false, "Failed")]
    public void Only_servers_with_the_right_certificate_are_trusted(bool isRight, string news)
    {
        using var certificate = CreateCertificate();
        using var other = CreateCertificate();
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        Listen(listener, certificate).Forget();

        Runtime.Set<IMetagameDialer>(new TlsDialer(isRight ? certificate : other));
        using var client = new MetagameClient("localhost", ((IPEndPoint)listener.LocalEndpoint).Port);
        client.Changed += (change, _) => News.Add($"{change}");
        client.Connect();
        Until(() => News.Count > 0);
        Assert.Equal(news, Assert.Single(News));
    }

    private async Task Listen(TcpListener listener, X509Certificate2 certificate)
    {
        var socket = await listener.AcceptSocketAsync();
        ConnectionSockets.Prepare(socket);
        var stream = new SslStream(new NetworkStream(socket, ownsSocket: true));
        await stream.AuthenticateAsServerAsync(certificate);
        await Accept(stream);
    }

    private X509Certificate2 CreateCertificate()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName("localhost");
        request.CertificateExtensions.Add(names.Build());
        return request.CreateSelfSigned(Runtime.Time.UtcNow.AddDays(-1), Runtime.Time.UtcNow.AddDays(1));
    }
}
