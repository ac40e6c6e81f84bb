using Engine.Ui;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Game.Screens.Clans;

/// <summary>Tells a player after a purchase that the clan shares in it. A player without a clan is told once what clans offer.</summary>
public sealed partial class ClanPackageNews
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    private readonly Observable<int> _packages = new();

    /// <summary>The number of packages that the player has sent to the clan since the program started.</summary>
    public int Packages => _packages.Value;

    /// <param name="tickets">The clan tickets that came with the purchase.</param>
    /// <param name="isStillThere">Whether the player is still on the screen of the purchase.</param>
    public void Tell(int tickets, bool isStillThere = true)
    {
        if (tickets < 1 || !Caches.FeatureToggleCache.FeatureStatus.ClanPurchases)
            return;

        if (Caches.ClanCache.HasClan)
        {
            _packages.Value++;
            return;
        }

        // A payment that is confirmed late must not cover a match, an opening chest or the next payment. The next purchase tells of clans.
        if (!isStillThere || Session.InGameplay || !JoinClanLandingPopupViewController.CanJoin || PlayerPreferences.CheckHasSeenJoinClanLandingPopup())
            return;

        PlayerPreferences.SetHasSeenJoinClanLandingPopup();
        Screens.Open<JoinClanLandingPopupViewController>().Forget();
    }
}

/// <summary>The notice "a package for your clan", which stays for a while on the screen of the purchase, and leads to the clan.</summary>
public sealed partial class ClanPackageNotification : UiBehaviour
{
    private const float SecondsToRead = 8;

    [Dependency] private static partial ClanPackageNews News { get; }
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial Screens Screens { get; }
    [Dependency] private static partial SceneWireframe Wireframe { get; }

    private Reaction<int>? _news;
    private Routine _leaving;
    private int _seen;

    [Bind] public partial bool IsShown { get; private set; }

    [Bind, TextKey] public partial string MessageKey { get; private set; } = "clan_package_generated_text";

    protected override void OnEnable()
    {
        (_seen, IsShown) = (News.Packages, false);
        _news = new Reaction<int>(this, static () => News.Packages, Show);
    }

    protected override void OnDisable() => _news?.Dispose();

    private void Show(int packages)
    {
        if (packages == _seen)
            return;

        (_seen, IsShown) = (packages, true);
        MessageKey = Caches.ClanCache.IsAlone ? "clan_package_generated_alone" : "clan_package_generated_text";
        _leaving.Stop();
        _leaving = StartRoutine(Leave());
    }

    private IEnumerator<Wait> Leave()
    {
        // After a lost connection, a payment may be confirmed while the loading screen still covers the notice.
        yield return Wait.Until(static () => Wireframe.CurrentLoadingViewController == null);
        yield return Wait.Seconds(SecondsToRead);
        IsShown = false;
    }

    [Handler]
    private void ShowClan()
    {
        IsShown = false;
        Screens.Open<ClanScreenViewController>().Forget();
    }
}
