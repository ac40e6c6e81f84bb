using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using Backend.Hosting;
using Game.Account.Configuration;
using Game.Account.Connection;
using Protos;

namespace Backend.Tests.Hosting;

public sealed class ListenerTests : ServerTest
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("accounts");

    protected override string File => Path.Combine(_folder.FullName, "accounts.db");

    public override async ValueTask DisposeAsync()
    {
        await base.DisposeAsync();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public async Task One_port_serves_players_and_configurations_old_and_new()
    {
        Config.GameRoomClientAsyncLoadEnabled = true;
        var earlier = (await Login()).Welcome.ConfigHash;
        await Stop();
        Config.GameRoomClientAsyncLoadEnabled = false;

        using var certificate = new ServerSecrets(_folder.FullName).LoadCertificate();
        using var listener = new AccountListener(Server, certificate, port: 0);
        using var socket = await Connect(listener.Port);
        using var stream = new SslStream(new NetworkStream(socket), false, (_, shown, _, _) => shown!.GetCertHashString() == certificate.GetCertHashString());
        await stream.AuthenticateAsClientAsync("anybody");
        await using var player = await ClientConnection.Open(stream);
        var hash = (await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs())).ConfigHash;
        Assert.NotEqual(earlier, hash);

        using var web = new HttpClient { BaseAddress = new Uri($"http://127.0.0.1:{listener.Port}/config/") };
        foreach (var known in new[] { earlier, hash })
            Assert.Equal(known, ConfigText.HashOf(await web.GetStringAsync(known)));

        Assert.Equal(HttpStatusCode.NotFound, (await web.GetAsync("0123")).StatusCode);
    }

    [Fact]
    public void Secrets_stay_the_same_and_with_their_user()
    {
        var (first, second) = (new ServerSecrets(_folder.FullName), new ServerSecrets(_folder.FullName));
        Assert.Equal(first.LoadRoomKey(), second.LoadRoomKey());
        Assert.Equal(first.LoadCertificate(), second.LoadCertificate());
        Assert.All(_folder.GetFiles(), static file => Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, file.UnixFileMode));
    }

    /// <summary>Those who say nothing wait for their place; those who are known keep it.</summary>
    [Fact]
    public async Task Silent_strangers_make_room_for_others()
    {
        var strangers = new Strangers(most: 3, TimeSpan.FromHours(1));
        var known = strangers.Add(CancellationToken.None);
        strangers.Remove(known);
        var silent = Enumerable.Range(0, 5).Select(_ => strangers.Add(CancellationToken.None)).ToArray();
        Assert.True(SpinWait.SpinUntil(() => silent.Count(static one => one.IsCancellationRequested) == 2, TimeSpan.FromSeconds(60)));
        Assert.Equal([true, true, false, false, false], silent.Select(static one => one.IsCancellationRequested));
        Assert.False(known.IsCancellationRequested);
    }

    private static async Task<Socket> Connect(int port)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        await socket.ConnectAsync(IPAddress.Loopback, port);
        return socket;
    }
}
