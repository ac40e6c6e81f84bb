using Game.Account.Tutorials;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.Tutorials;

namespace Game.Screens.Characters;

/// <summary>
/// Guides a player in the tutorial through a screen: to the first upgrade of the animal, to further upgrades, and back to the next match.
/// </summary>
internal sealed partial class FirstUpgradeGuide : IDisposable
{
    private const float SecondsToReact = 0.5f;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Overlayer Overlay { get; }

    private readonly CancellationTokenSource _end = new();
    private readonly ViewController _screen;
    private readonly Func<Hint?> _findWay;

    /// <param name="findWay">Returns the next step; none as long as there is nothing to tap.</param>
    public FirstUpgradeGuide(ViewController screen, Func<Hint?> findWay)
    {
        (_screen, _findWay) = (screen, findWay);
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
            var tap = guide.Tap(hint.Place);
            if (hint.Other.Length > 0)
                guide.Add(hint.Other);

            await Task.WhenAny(tap, GameTask.Until(() => FindNext() != hint, end));
            guide.Dispose();
            await GameTask.Delay(SecondsToReact, cancellation: end);
        }
    }

    /// <summary>The next step. While another screen or popup lies on top, there is none.</summary>
    private Hint? FindNext() => _screen.GetTopMostViewController() == _screen ? _findWay() : null;
}
