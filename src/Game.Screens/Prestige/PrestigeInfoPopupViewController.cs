using Engine.Ui;
using Game.Account;
using Game.Account.Prestige;
using Game.Metagame;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Prestige;

/// <summary>The title that the popup opens with.</summary>
/// <param name="Animal">The animal that can earn it.</param>
public sealed record PrestigeQuestion(PrestigeTitle Title, string Animal);

/// <summary>Explains the prestige titles, one page for each.</summary>
[Screen]
public sealed partial class PrestigeInfoPopupViewController : PopupController<PrestigeInfoPopupView, PrestigeQuestion>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>Index of the tier that the player has turned to; null before the first turn.</summary>
    [Bind] public partial int? Turned { get; private set; }

    [Bind] public string Title => Localize(Tier.Title.LocalizationKey());
    [Bind] public int Trophies => Tier.ScoreToUnlock;
    [Bind] public IReadOnlyList<Reward> Rewards => Tier.Rewards;
    [Bind] public bool HasHandicap => Tier.HasHandicap();
    [Bind] public bool HasPrevious => Index > 0;
    [Bind] public bool HasNext => Index < Tiers.Length - 1;

    private PrestigeTier[] Tiers => [.. Caches.Account.Config.PrestigeConfig.Tiers];
    private int Index => Turned ?? Math.Max(0, Array.FindIndex(Tiers, tier => tier.Title == Model.Title));

    /// <summary>The tier on the present page; an empty one if the game has no titles.</summary>
    private PrestigeTier Tier => Tiers.ElementAtOrDefault(Index) ?? new PrestigeTier();

    protected override void Present()
    {
        base.Present();
        Analytics.Send(new Opened());
    }

    [Handler] private void Previous() => ViewInstance.Page.Turn(isBack: true, () => Turned = Math.Max(0, Index - 1));
    [Handler] private void Next() => ViewInstance.Page.Turn(isBack: false, () => Turned = Math.Min(Tiers.Length - 1, Index + 1));

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
    [Sample] private static PrestigeQuestion Sample() => new(PrestigeTitle.GrandMaster3, "cat");

    [AnalyticsEvent("OpenPrestigeInfoPopup")]
    private sealed record Opened;
}

public sealed partial class PrestigeInfoPopupView : PopupView
{
    [Part] public PageTurn Page { get; private set; } = null!;
}
