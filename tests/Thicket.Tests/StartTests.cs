using Engine.Ui;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Startup;
using Thicket.Roles;

namespace Thicket.Tests;

/// <summary>Somebody who starts the game, whatever the server does meanwhile.</summary>
public sealed class StartTests : IDisposable
{
    private const double Frame = 1 / 60.0;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("player");
    private readonly ManualClock _clock = new(new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc));

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void A_new_player_comes_home_without_a_network()
    {
        var options = RoleOptions.Read(["--port", "7690"], hasHost: false)!;
        using var program = new MatchProgram(isHeadless: true, options, new RuntimeOptions { PersistentFolder = _folder.FullName, RealClock = _clock });
        using var accounts = new AccountHost(options);
        AccountServices.Use(accounts);
        var app = AppDelegate.Begin();
        Until(() => app.IsReady);
        Assert.IsType<MainMenuController>(program.Runtime.Get<SceneWireframe>().CurrentViewController!.GetTopMostViewController());
        Assert.Null(program.Runtime.Get<SceneWireframe>().CurrentLoadingViewController);
        Assert.NotEmpty(program.Runtime.Get<MetagameCacheCollection>().PlayerCache.Name);
    }

    [Fact]
    public void Who_deletes_his_account_begins_anew_as_somebody_else()
    {
        var options = RoleOptions.Read(["--port", "7691"], hasHost: false)!;
        using var program = new MatchProgram(isHeadless: true, options, new RuntimeOptions { PersistentFolder = _folder.FullName, RealClock = _clock });
        using var accounts = new AccountHost(options);
        AccountServices.Use(accounts);
        var app = AppDelegate.Begin();
        Until(() => app.IsReady);
        var before = program.Runtime.Get<MetagameCacheCollection>().PlayerCache;
        PlayerPreferences.SoundFxOn = false;

        program.Runtime.Get<Screens>().Open<DeleteAccountPopupViewController>().Forget();
        Until(() => Confirm.Exists() && Confirm.IsInteractable);
        Confirm!.OnClick.Invoke();
        Until(() => !app.IsReady);
        Until(() => app.IsReady);
        var after = program.Runtime.Get<MetagameCacheCollection>().PlayerCache;
        Assert.NotSame(before, after);
        Assert.NotEqual(before.PublicId, after.PublicId);
        Assert.True(PlayerPreferences.SoundFxOn);
    }

    private static Button? Confirm => Runtime.Current.Scenes.FindAll<Button>().FirstOrDefault(static button => button.Name == "confirm");

    private void Until(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            _clock.Advance(Frame);
            Runtime.Current.Frame(Frame);
            return isSo();
        },
        TimeSpan.FromSeconds(60)));
}
