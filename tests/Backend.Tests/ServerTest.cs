using Backend.Hosting;
using Backend.Storage;
using Protos;

namespace Backend.Tests;

/// <summary>A server in the test's own program, whose time passes when the test says so.</summary>
public abstract class ServerTest : IAsyncDisposable
{
    private readonly TestClock _clock = new();
    private readonly List<TestPlayer> _players = [];
    private readonly List<string> _faults = [];
    private AccountServer? _server;

    /// <summary>The game configuration; a test fills in what it needs before the first player logs in.</summary>
    protected ConfigGameInfo Config { get; } = new();

    /// <summary>The server's time in Unix seconds.</summary>
    protected long Now => _clock.GetUtcNow().ToUnixTimeSeconds();

    private protected AccountServer Server => _server ??= Start();

    public async ValueTask DisposeAsync()
    {
        foreach (var player in _players)
            await player.DisposeAsync();

        if (_server != null)
            await _server.DisposeAsync();

        Assert.Empty(_faults);
        GC.SuppressFinalize(this);
    }

    protected void Wait(double seconds) => _clock.Now += TimeSpan.FromSeconds(seconds);

    /// <summary>A player who has just connected, as a new one unless he has a token.</summary>
    protected async Task<TestPlayer> Login(string token = "")
    {
        var player = await TestPlayer.Connect(Server);
        _players.Add(player);
        await player.Login(token);
        return player;
    }

    private AccountServer Start()
    {
        var server = new AccountServer(new AccountServerOptions(Config) { Clock = _clock, Random = new Random(1), ChecksTouches = true });
        server.Failed += (place, fault) => _faults.Add($"{place}: {fault}");
        return server;
    }

    private sealed class TestClock : TimeProvider
    {
        public DateTimeOffset Now { get; set; } = new(2030, 5, 1, 12, 0, 0, TimeSpan.Zero);
        public override DateTimeOffset GetUtcNow() => Now;
    }
}
