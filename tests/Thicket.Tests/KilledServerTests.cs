using System.Diagnostics;
using System.Globalization;
using System.Security.Cryptography.X509Certificates;
using Backend.Hosting;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Tests;
using Thicket.Roles;

namespace Thicket.Tests;

/// <summary>Somebody whose account is kept by another program, which dies again and again. That program is this one, running one test of its own.</summary>
public sealed class KilledServerTests : HomecomingTest
{
    private const string FolderVariable = "THICKET_TEST_ACCOUNTS";
    private const string PortVariable = "THICKET_TEST_PORT";

    /// <summary>In messages since the start: while he logs in, while his game is made ready, and at home.</summary>
    private static readonly int[] Deaths = [1, 5, int.MaxValue];

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("server");
    private readonly int _port = FreePort.Find();
    private Process? _server;

    public override void Dispose()
    {
        base.Dispose();
        Kill();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public void A_server_that_is_killed_at_any_moment_takes_the_player_back_as_soon_as_it_runs_again()
    {
        var road = new Road(_port);
        Runtime.Set(new EnvironmentData { MetagameUrl = "localhost", ConfigUrl = $"http://localhost:{_port}/config/" });
        Runtime.Set<IMetagameDialer>(road);
        Runtime.Set<IMetagameConfigClient>(new MetagameConfigClient($"http://localhost:{_port}/config/"));
        AppDelegate.Begin();

        // Nobody is there yet, either.
        Until(() => Shows("Try again"));
        StartServer();
        ComeHome();
        var id = Runtime.Get<MetagameCacheCollection>().PlayerCache.PublicId;
        foreach (var messages in Deaths)
        {
            if (messages < int.MaxValue)
            {
                App.RestartGame();
                road.Listen(messages, Kill);
                Until(() => _server == null || IsAtHome);
                road.Listen(int.MaxValue, static () => { });
            }

            Kill();
            Until(() => Shows("Try again"));
            Assert.True(App.IsCovered);
            StartServer();
            ComeHome();
            Assert.Equal(id, Runtime.Get<MetagameCacheCollection>().PlayerCache.PublicId);
        }
    }

    /// <summary>What the other program runs, until it is killed or nobody is left who could do that.</summary>
    [Fact(Explicit = true)]
    public async Task Be_the_server()
    {
        var folder = Environment.GetEnvironmentVariable(FolderVariable)!;
        await using var server = new AccountServer(new AccountServerOptions(LocalMetagame.Config, Path.Combine(folder, "accounts.db")) { Offers = LocalMetagame.Offers, Plans = [.. LocalMetagame.Plans.Values] });
        using var listener = new AccountListener(server, new ServerSecrets(folder).LoadCertificate(), int.Parse(Environment.GetEnvironmentVariable(PortVariable)!, CultureInfo.InvariantCulture));
        await Console.In.ReadToEndAsync(TestContext.Current.CancellationToken);
    }

    private void StartServer()
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!)
        {
            ArgumentList = { "-noColor", "-explicit", "only", "-method", $"{typeof(KilledServerTests).FullName}.{nameof(Be_the_server)}" },
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        start.Environment[FolderVariable] = _folder.FullName;
        start.Environment[PortVariable] = $"{_port}";
        _server = Process.Start(start)!;
        _server.BeginOutputReadLine();
    }

    /// <remarks>The player's program says its last words on another thread.</remarks>
    private void Kill()
    {
        if (Interlocked.Exchange(ref _server, null) is not { } server)
            return;

        server.Kill();
        server.WaitForExit();
        server.Dispose();
    }

    /// <summary>The way to the other program, over the network as players go it.</summary>
    private sealed class Road(int port) : IMetagameDialer
    {
        private readonly TlsDialer _dialer = new(new Stranger());
        private int _messagesLeft = int.MaxValue;
        private Action _end = static () => { };

        /// <summary>Does something as soon as the player's program has said so much more.</summary>
        public void Listen(int messages, Action end) => (_end, _messagesLeft) = (end, messages);

        public async Task<Stream> Dial(string host, int wanted, CancellationToken cancellation)
        {
            if (wanted != ConnectionSockets.Port)
                throw new IOException("There is no chat.");

            Count();
            return new Wire(await _dialer.Dial(host, port, cancellation).ConfigureAwait(false), Count);
        }

        private void Count()
        {
            if (Interlocked.Decrement(ref _messagesLeft) == -1)
                _end();
        }
    }

    /// <summary>Trusts the server of this test.</summary>
    private sealed class Stranger : IServerTrust
    {
        public void Check(string host, int port, X509Certificate2 shown)
        {
        }
    }
}
