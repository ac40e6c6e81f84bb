/*
 * Opens the rankings at a chosen tab, either on their own screen or among the progress pages. Show
 * tells the two apart by the word after "rankings" and passes the remaining words to Choose, which
 * selects the tab.
 */
using Game.Screens.Navigation;
using Game.Screens.Rankings;
using Game.Screens.TrophyRoad;

namespace Thicket.Views;

/// <summary>
/// Shows a page of the rankings, "Rankings.local", "Rankings.friends" or "Rankings.clans", or the rankings among the pages of the player's
/// progress, "Rankings.progress" and "Rankings.progress.clans".
/// </summary>
[View]
internal sealed class RankingSheet : IView
{
    public static bool Show(string name)
    {
        if (name.ToLowerInvariant().Split('.') is not ["rankings", .. var page])
            return false;

        if (page is not ["progress", .. var part])
            return Choose(page, static () => SampleScreens.Open<RankingScreenViewController>().Board);

        var account = SampleScreens.LogIn();
        RoadSamples.Furnish(account);
        RankingSamples.Furnish(account);
        SampleScreens.Open<ProgressionViewController>(account, new ProgressWish(ProgressionTabType.Leaderboards));
        // "Rankings.progress" leaves no further word and keeps the tab that the page opened with;
        // "Rankings.progress.clans" looks up the board in the page just opened.
        return part.Length == 0 || Choose(part, static () => ((RankingViewController)Runtime.Current.Scenes.FindFirst<RankingView>()!.Controller!).Board);
    }

    /// <summary>
    /// Calls open only once the single word has proved to be a tab, so that a wrong name under
    /// "Rankings" opens no screen.
    /// </summary>
    private static bool Choose(string[] page, Func<RankingBoard> open)
    {
        if (page is not [var tab] || !Enum.TryParse<RankingScreenTabType>(tab, ignoreCase: true, out var type))
            return false;

        open().Tabs.Selected = type;
        return true;
    }
}
