using Game.Account;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Screens.Home;
using Game.Screens.Matchmaking;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Thicket.Roles;

namespace Thicket.Tests;

/// <summary>The program of a player who has come home, without a window. Several can run side by side.</summary>
internal sealed class PlayerProgram : IDisposable
{
    private const double Frame = 1 / 60.0;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("player");
    private readonly ManualClock? _clock;
    private readonly MatchProgram _program;
    private readonly AppDelegate _app;

    /// <param name="hostsMatches">Else they run on servers beside that of the accounts, in real time.</param>
    public PlayerProgram(AccountHost accounts, bool hostsMatches)
    {
        _clock = hostsMatches ? new ManualClock(DateTime.UtcNow) : null;
        var setup = new RuntimeOptions { PersistentFolder = _folder.FullName };
        _program = new MatchProgram(isHeadless: true, RoleOptions.Read([], hasHost: false)!, _clock == null ? setup : setup with { RealClock = _clock });
        _program.Runtime.Set<IMatchHost>(new MatchHost(_program, hostsMatches ? accounts.CreateCluster() : null));
        AccountServices.Use(accounts);
        _app = AppDelegate.Begin();
        WaitForHome();
    }

    public Runtime Runtime => _program.Runtime;

    public MatchEntry Entry => Runtime.Get<MatchEntry>();

    public PlayerAccount Account => Runtime.Get<MetagameCacheCollection>().Account;

    public IViewController? Top => Runtime.Get<SceneWireframe>().CurrentViewController?.GetTopMostViewController();

    public void WaitForHome() => Until(() => _app.IsReady && Top is MainMenuController);

    /// <param name="others">Programs that run on meanwhile.</param>
    public void Until(Func<bool> isSo, params PlayerProgram[] others)
    {
        var isDone = SpinWait.SpinUntil(
            () =>
            {
                foreach (var program in (PlayerProgram[])[this, .. others])
                    program.Step();

                using var _ = Runtime.Enter();
                return isSo();
            },
            TimeSpan.FromSeconds(60));
        using var scope = Runtime.Enter();
        Assert.True(isDone, $"The player is on {Top?.GetType().Name ?? "nothing"}.");
    }

    public void Wait(double seconds)
    {
        for (var left = seconds; left > 0; left -= Frame)
            Step();
    }

    public void Dispose()
    {
        _program.Dispose();
        _folder.Delete(recursive: true);
    }

    /// <summary>Where time can stand still, it does so while the account is on its way from another thread.</summary>
    private void Step()
    {
        using var _ = Runtime.Enter();
        if (_clock == null)
        {
            Thread.Sleep(4);
            Runtime.Frame(0.004);
            return;
        }

        _clock.Advance(Frame);
        Runtime.Frame(Frame);
    }
}
