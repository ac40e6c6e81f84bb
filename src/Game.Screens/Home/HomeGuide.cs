using Game.Account.Chests;
using Game.Account.Tutorials;
using Game.Match.Tutorials;
using Game.Metagame;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Game.Screens.Tutorials;

namespace Game.Screens.Home;

/// <summary>Tells a player in the tutorial what to do on the home screen between the first matches.</summary>
internal sealed partial class HomeGuide : IDisposable
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Overlayer Overlay { get; }
    [Dependency] private partial TutorialAnimationConfig Timing { get; }
    [Dependency] private partial ChestArrivals Arrivals { get; }

    private const float SecondsToGo = 4;

    private readonly MainMenuController _home;
    private readonly Reaction<Hint?> _following;
    private Guide? _guide;
    private Hint? _advice;

    public HomeGuide(MainMenuController home)
    {
        _home = home;
        _following = new Reaction<Hint?>(null, FindAdvice, Give);
    }

    public void Dispose()
    {
        _following.Dispose();
        _guide?.Dispose();
        _advice = null;
    }

    private Hint? FindAdvice() => Caches.PlayerCache.TutorialStep switch
    {
        MetagameTutorialStepType.MatchBot1 => new Hint("tutorial_match_bot_1_click_battle", "battle"),
        MetagameTutorialStepType.MatchBot2 when Caches.ChestCache.HasChestToUnlock => Touch("tutorial_match_bot_2_click_chest", static (chest, _) => chest.IsLocked),
        MetagameTutorialStepType.MatchBot2 when Caches.ChestCache.UnlockingChest != null => null,
        MetagameTutorialStepType.MatchBot2 when Caches.ChestCache.HasChestToOpen => Touch("tutorial_chest_ready_to_open", static (chest, now) => chest.IsUnlocked(now)),
        MetagameTutorialStepType.MatchBot2 when !Caches.InventoryCache.HasReachFirstMiniUpgrade(Caches.InventoryCache.SelectedCharId) => new Hint("tutorial_lets_make_it_stronger", "animals", "battle"),
        MetagameTutorialStepType.MatchBot2 => new Hint("tutorial_second_match", "battle", "animals"),
        _ => null,
    };

    private Hint? Touch(string text, Func<MetagameChest, long, bool> isMeant) =>
        Caches.ChestCache.MatchChests.FirstOrDefault(chest => isMeant(chest, Caches.Clock.Now())) is { } chest ? new Hint(text, $"chest{chest.Slot}") : null;

    private void Give(Hint? advice)
    {
        _guide?.Dispose();
        _guide = null;
        _advice = advice;
        if (advice != null)
            GiveAtHome(advice).Forget();
    }

    /// <summary>Gives the advice when nothing covers the home screen, and repeats it if the player comes back without having followed it.</summary>
    private async Task GiveAtHome(Hint advice)
    {
        while (ReferenceEquals(_advice, advice))
        {
            await GameTask.Until(() => !ReferenceEquals(_advice, advice) || _home.IsUncovered);

            // Blocks taps that were meant for a button of the previous screen.
            using (InputBlock.OutsideMatches())
            {
                await GameTask.Delay(Timing.DurationToStartAnimatingOverlay);
                await GameTask.Until(() => !Arrivals.IsUnderWay);
            }

            if (!ReferenceEquals(_advice, advice) || !_home.IsUncovered)
                continue;

            using var guide = _guide = Overlay.Begin();
            guide.Say(advice.TextKey);
            guide.Spare("battle");
            var tap = guide.Tap(advice.Place);
            if (advice.Other.Length > 0)
                guide.Add(advice.Other);

            // Players who cannot read the language, or want less noise, need the settings from the start.
            guide.Add("settings");

            using (InputBlock.OutsideMatches())
                await GameTask.Delay(Timing.DurationOfDialog);

            if (!await tap)
                continue;

            // The tapped screen may take a moment to open.
            guide.Dispose();
            await GameTask.Delay(SecondsToGo);
        }
    }
}
