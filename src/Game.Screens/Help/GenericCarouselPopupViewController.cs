/*
 * Leads the player through the pages of an introduction, with a countdown on each page not yet
 * read. Every change of page goes through Turn, which restarts the Read routine; the routine
 * counts SecondsLeft down, and the bound properties derive the button's state and text from it.
 * Whoever opened the popup can tell from IsAccepted whether it was finished or merely left.
 */
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Help;

/// <summary>One of the dots that show the number of pages and the present one.</summary>
public sealed record PageDot(bool IsOn);

/// <summary>Shows the pages of an introduction.</summary>
[Screen, HoldsOthers]
public sealed partial class GenericCarouselPopupViewController : PopupController<GenericCarouselPopupView, Introduction>
{
    /// <summary>
    /// The number of pages from the start whose countdown has run out, not the index of the last
    /// one.
    /// </summary>
    private int _pagesSeen;
    private Routine _reading;

    /// <summary>Whether the player has accepted the offer on the last page.</summary>
    public bool IsAccepted { get; private set; }

    [Bind] public partial int CurrentPage { get; private set; }

    /// <summary>Seconds until the player can turn the page.</summary>
    [Bind] public partial int SecondsLeft { get; private set; }

    /// <summary>
    /// Needs at least one page, since index 0 is read from the start.
    /// </summary>
    [Bind] public HowDoesItWorkCardData Page => Model.Pages[CurrentPage];
    [Bind] public IReadOnlyList<PageDot> Dots => [.. Model.Pages.Select((_, page) => new PageDot(page == CurrentPage))];
    [Bind] public bool HasPrevious => CurrentPage > 0;
    [Bind] public bool IsLast => CurrentPage == Model.Pages.Count - 1;
    [Bind] public bool CanGoOn => SecondsLeft < 1;
    [Bind] public string NextText => ReadingTime.Label(IsLast ? Model.Invitation : "next", SecondsLeft);

    protected override void Present()
    {
        base.Present();
        Turn(0);
    }

    protected override void OnBackPressed()
    {
        if (!Model.HasToBeRead)
            base.OnBackPressed();
    }

    [Handler] private void Previous() => Turn(Math.Max(0, CurrentPage - 1));

    [Handler]
    private void Next()
    {
        if (!IsLast)
        {
            Turn(CurrentPage + 1);
            return;
        }

        // Set before closing, so that it already holds when the popup is gone.
        IsAccepted = true;
        Close();
    }

    private void Turn(int page)
    {
        CurrentPage = page;
        // The old countdown has to stop first, or two routines would lower SecondsLeft together.
        _reading.Stop();
        _reading = ViewInstance.StartRoutine(Read());
    }

    private IEnumerator<Wait> Read()
    {
        // With 3 seconds to read, a new page shows 3, 2, 1 and then 0. After page 0 is read,
        // _pagesSeen is 1: going back to page 0 needs no wait, while page 1 still does.
        for (SecondsLeft = CurrentPage < _pagesSeen ? 0 : Model.SecondsToRead; SecondsLeft > 0; SecondsLeft--)
            yield return Wait.Seconds(1);

        // A page left before its countdown ends does not get here, so it starts over next time.
        // Max keeps the count when an earlier page is shown again.
        _pagesSeen = Math.Max(_pagesSeen, CurrentPage + 1);
    }

    [Sample] private static Introduction Sample() => Runtime.Current.Get<AssetDatabase>().Load<Introduction>("MedkitIntroduction")!;
}
