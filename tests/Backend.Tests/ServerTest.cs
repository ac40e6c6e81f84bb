using Backend.Hosting;
using Protos;

namespace Backend.Tests;

/// <summary>A server in the test's own program, whose time passes when the test says so.</summary>
public abstract class ServerTest : IAsyncDisposable
{
    protected const string RoomKey = "key of the rooms";

    private readonly TestClock _clock = new();
    private readonly List<TestPlayer> _players = [];
    private readonly List<string> _faults = [];
    private AccountServer? _server;

    /// <summary>The game configuration; a test fills in what it needs before the first player logs in.</summary>
    protected ConfigGameInfo Config { get; } = new();

    /// <summary>How often the server has asked for one more match server.</summary>
    protected int RoomsWanted { get; private set; }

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

    protected void Wait(double seconds) => _clock.Advance(seconds);

    /// <summary>A player who has just connected, as a new one unless he has a token.</summary>
    protected async Task<TestPlayer> Login(string token = "")
    {
        var player = await TestPlayer.Connect(Server);
        _players.Add(player);
        await player.Login(token);
        return player;
    }

    private AccountServer Start() => new(new AccountServerOptions(Config)
    {
        Clock = _clock,
        Random = new Random(1),
        Report = (place, fault) => _faults.Add($"{place}: {fault}"),
        RoomKey = RoomKey,
        OpenRoom = () => RoomsWanted++,
        GuestMode = "solo",
        IsForTests = true,
    });
}
