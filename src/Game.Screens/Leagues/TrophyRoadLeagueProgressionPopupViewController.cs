/*
 * Lists the player's animals as a sum, with a plus sign between neighbours in a row, and the
 * missing animals behind them. Animals works out the order and the signs, and each LeagueSummand
 * writes its own trophies. Present and Dismiss enclose the visit in an analytics interaction.
 */
using Engine.Ui;
using Game.Account;
using Game.Metagame;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Seasons;
using Game.Screens.TrophyRoad;

namespace Game.Screens.Leagues;

/// <summary>Explains the player's trophies: they are the sum of the trophies of all animals.</summary>
[Screen]
public sealed partial class TrophyRoadLeagueProgressionPopupViewController : PopupController<TrophyRoadLeagueProgressionPopupView>
{
    /// <summary>The number of animals in a row.</summary>
    private const int Columns = 6;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial Widgets.RewardPictures Pictures { get; }

    [Bind] public int Trophies => Caches.PlayerCache.Trophies;
    [Bind] public string ResetTip => SeasonTexts.ResetTip(Caches);
    [Bind] public string SeasonEnds => SeasonTexts.EndsIn(Caches);

    /// <summary>The player's animals, followed by the missing ones.</summary>
    [Bind]
    public IReadOnlyList<LeagueSummand> Animals
    {
        get
        {
            // Highest level first, and more trophies first within a level. Kept as an array,
            // because the IDs are needed several times below, and their number too.
            var owned = Caches.InventoryCache.GetUnlockedCharacters().OrderByDescending(static animal => animal.Level).ThenByDescending(static animal => animal.Trophies).Select(static animal => animal.Id).ToArray();
            // All configured animals except the owned ones, from the lowest league to the highest.
            var missing = Caches.Account.Config.CharacterConfig.Chars.Select(static animal => animal.Id).Except(owned).OrderBy(Caches.Account.Config.CharacterConfig.GetCharLeague);
            // No plus follows the last owned animal or the sixth in a row. With 8 owned animals,
            // numbers 1 to 5 and 7 have one, while 6 and 8 have none. Missing animals add nothing
            // to the sum, and those without a picture are left out.
            return
            [
                .. owned.Select((id, index) => new LeagueSummand(new ShownCharacter(id), index < owned.Length - 1 && (index + 1) % Columns != 0)),
                .. missing.Where(id => Pictures.FindCharacter(id).Exists()).Select(static id => new LeagueSummand(new ShownCharacter(id), HasPlus: false)),
            ];
        }
    }

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction();
        this.ReportShow();
    }

    protected override void Dismiss()
    {
        // Reported before the interaction stops, in the reverse order of Present.
        this.ReportExit();
        Analytics.StopInteraction();
        base.Dismiss();
    }

    [Sample] private static void Sample(PlayerAccount account) => RoadSamples.Furnish(account);
}

public sealed partial class TrophyRoadLeagueProgressionPopupView : PopupView;

/// <summary>An animal whose trophies are part of the sum.</summary>
/// <param name="HasPlus">Whether another animal follows in the same row.</param>
public sealed record LeagueSummand([property: Bind] ShownCharacter Animal, [property: Bind] bool HasPlus)
{
    /// <summary>
    /// A missing animal shows a dash, which sets it apart from an owned one with 0 trophies.
    /// </summary>
    [Bind] public string Trophies => Animal.IsOwned ? ValueTexts.Write(Animal.Trophies, format: null) : "-";
}
