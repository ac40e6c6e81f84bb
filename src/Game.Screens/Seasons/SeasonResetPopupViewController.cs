/*
 * Shows which animals lost trophies at the season's end, with their counts before and after the
 * reset. The controller reads the affected characters from the inventory cache by the configured
 * threshold, turns them into ResetAnimal records, and groups these under SeasonHeading rows for
 * the view to bind. Presenting also reports each reset to analytics. The player's wish to see the
 * road is left in IsRoadWanted, for the opener to read once the popup is gone.
 */
using Engine.Ui;
using Game.Account;
using Game.Match.Animals;
using Game.Metagame;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Seasons;

/// <summary>Lists the animals that had a master's rank when the season ended.</summary>
[Screen, HoldsOthers]
public sealed partial class SeasonResetPopupViewController : PopupController<SeasonResetPopupView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial AnimalLooks Looks { get; }

    /// <summary>Whether the player wants to open the road of these animals.</summary>
    public bool IsRoadWanted { get; private set; }

    /// <summary>The animals with a title first, then the other masters.</summary>
    [Bind]
    public IReadOnlyList<object> Rows
    {
        get
        {
            // The title comes from the trophies before the reset. Both groups keep the order of
            // Animals.
            var titled = Animals.Where(static animal => animal.Data.PrestigeTitle != PrestigeTitle.None).ToArray();
            var others = Animals.Except(titled).ToArray();
            return [.. Under("season_grand_masters", titled), .. Under("season_masters", others)];

            // An empty group yields no rows at all, so its heading never stands alone.
            static IEnumerable<object> Under(string key, ResetAnimal[] animals) => animals.Length > 0 ? [new SeasonHeading(key), .. animals] : [];
        }
    }

    private int Threshold => Caches.Account.Config.SeasonConfig.TrophyResetThreshold;

    /// <summary>
    /// Built on first read and then kept, so later inventory changes do not alter the list while
    /// the popup lives. Data carries the old trophies and the title computed from them; After
    /// carries the current count. Higher old trophies come first, and on a tie the lower level.
    /// First throws if the inventory data lacks a listed id.
    /// </summary>
    private IReadOnlyList<ResetAnimal> Animals => field ??=
    [
        .. from animal in Caches.InventoryCache.GetSeasonResetCharacters(Threshold)
           let before = (uint)animal.PreviousSeasonTrophies
           let data = new DataCharacter(Caches.Account.Inventory.Data.Characters.First(known => known.Id == animal.Id)) { Trophies = before, PrestigeTitle = Caches.Account.Config.PrestigeConfig.GetTitleForScore((int)before) }
           orderby data.Trophies descending, data.Level
           select new ResetAnimal(Looks.Find(data.Id, data.ActiveSkin), data, animal.Trophies),
    ];

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction();
        this.ReportShow();
        // Queries the cache itself instead of using Animals, as the events need just ids and
        // counts, not looks or titles.
        foreach (var animal in Caches.InventoryCache.GetSeasonResetCharacters(Threshold))
            Analytics.Send(new Reset(animal.Id, $"{Caches.SeasonCache.CurrentId}", animal.PreviousSeasonTrophies, animal.Trophies));
    }

    /// <summary>
    /// Undoes Present in reverse: the exit is reported while the interaction still runs, and the
    /// base closes last.
    /// </summary>
    protected override void Dismiss()
    {
        this.ReportExit();
        Analytics.StopInteraction();
        base.Dismiss();
    }

    [Handler]
    private void ShowRewards()
    {
        // Set before closing, because the opener's task completes with this controller when it is
        // gone.
        IsRoadWanted = true;
        Close();
    }

    [Handler]
    private void Explain() => TooltipView.Explain(ViewInstance.Info, "", SeasonTexts.ResetTip(Caches), AnchorType.Bottom);

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        // Must come first: the loop looks up its four animals with First, which throws if one is
        // missing.
        CharacterSamples.Furnish(account);
        foreach (var (id, before) in new[] { ("cat", 1320u), ("gorilla", 980u), ("rhino", 820u), ("lion", 790u) })
        {
            // Each ends at 750, so the cat's row shows 1320 before and 750 after.
            var animal = account.Inventory.Data.Characters.First(known => known.Id == id);
            (animal.SeasonPreviousTrophies, animal.Trophies) = (before, 750);
        }

        account.Inventory.Touch();
    }

    [AnalyticsEvent("ResetCharacterForSeason")]
    private sealed record Reset(string Character, [property: AnalyticsKey("seasonId")] string SeasonId, int TrophiesBefore, int TrophiesAfter);
}

public sealed partial class SeasonResetPopupView : PopupView
{
    [Part] public RectTransform Info { get; private set; } = null!;
}

/// <summary>An animal as it was when the season ended, with its trophies after the reset.</summary>
public sealed record ResetAnimal([property: Bind] CharacterObject? Character, [property: Bind] DataCharacter Data, [property: Bind] int After)
{
    /// <summary>
    /// Empty if no look was found for the animal's id and skin.
    /// </summary>
    [Bind] public string Name => Character.Exists() ? Character.LocalizedName : "";
    [Bind] public int Trophies => (int)Data.Trophies;

    /// <summary>The level as players see it, counted from 1.</summary>
    [Bind] public int Level => (int)Data.Level + 1;
}

/// <summary>The heading above a group of animals.</summary>
public sealed record SeasonHeading([property: Bind, TextKey] string Key);
