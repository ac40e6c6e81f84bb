using Game.Account.Tutorials;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.Tutorials;

namespace Game.Screens.Characters;

/// <summary>Leads a player who still learns the game over a screen to the first upgrade of his animal, and then back to his next match.</summary>
internal sealed partial class FirstUpgradeGuide : IDisposable
{
    private const float SecondsToReact = 0.5f;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Overlayer Overlay { get; }

    private readonly CancellationTokenSource _end = new();
    private readonly ViewController _screen;
    private readonly Func<Hint?> _findWay;
    private readonly Func<bool> _isCelebrating;

    /// <param name="findWay">Tells the next step towards the upgrade; none as long as there is nothing to touch.</param>
    /// <param name="isCelebrating">Tells whether the player still sees what he has gained.</param>
    public FirstUpgradeGuide(ViewController screen, Func<Hint?> findWay, Func<bool>? isCelebrating = null)
    {
        (_screen, _findWay, _isCelebrating) = (screen, findWay, isCelebrating ?? (static () => false));
        if (IsWanted)
            Lead().Forget();
    }

    private bool IsWanted => Caches.PlayerCache.TutorialStep == MetagameTutorialStepType.MatchBot2;

    public void Dispose()
    {
        _end.Cancel();
        _end.Dispose();
    }

    private async Task Lead()
    {
        var end = _end.Token;
        while (IsWanted)
        {
            await GameTask.Until(() => FindNext() != null, end);
            if (FindNext() is not { } hint)
                continue;

            using var guide = Overlay.Begin();
            guide.Say(hint.TextKey);
            await Task.WhenAny(guide.Tap(hint.Place), GameTask.Until(() => FindNext() != hint, end));
            guide.Dispose();
            await GameTask.Delay(SecondsToReact, cancellation: end);
        }
    }

    /// <summary>Whatever lies over the screen comes first.</summary>
    private Hint? FindNext() => _screen.GetTopMostViewController() != _screen || _isCelebrating() ? null
        : Caches.InventoryCache.HasReachFirstMiniUpgrade(Caches.InventoryCache.SelectedCharId) ? new Hint("tutorial_match_bot_2_click_battle", "back")
        : _findWay();
}
