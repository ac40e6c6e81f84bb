/*
 * Follows popups through the tool from download to display: which one comes next, what stays on
 * disk, and what is reported when one cannot be shown. Most tests fill Popups, call Fetch so that
 * the downloads have ended, queue popups with ShowPopup and then run frames with Until or Wait.
 * Restart drops the tool but keeps its folder, so afterwards Asked holds only what the disk could
 * not answer. Error handlers belong to one tool and have to be attached before the call whose
 * error is expected.
 */
using Game.LiveOps.Popups;

namespace Game.LiveOps.Tests.Popups;

public sealed class PopupToolTests : PopupTest
{
    /// <summary>
    /// The third argument of the picture is the key of the placeholder: {{sun}} becomes "sun.png"
    /// in the page, without the folder "resources". "/sun.png" is the address that the service is
    /// asked for.
    /// </summary>
    private static readonly PopupJsonData Summer = new() { Html = "<img src='{{sun}}'>", Images = [new ImageData("resources/sun.png", "/sun.png", "sun")] };

    [Fact]
    public void A_tap_leads_somewhere_and_the_next_popup_follows()
    {
        Popups = new() { ["summer"] = Summer, ["news"] = new() { Html = "news" } };
        Fetch("summer", "news");
        Tool.ShowPopup("summer", null);
        Tool.ShowPopup("news", "rule");
        Until(() => View.Shown == "summer");
        Assert.Equal("<img src='sun.png'> en\n", View.Page);

        View.Tap("yarvo://shop?tab=gold%26gems");
        // The popup is gone within the tap itself, before a frame has run; only the next popup
        // needs frames.
        Assert.Equal(("", false), (View.Shown, Tool.IsShowing));
        Until(() => View.Shown == "news");
        var action = Assert.Single(Actions);
        // The argument is decoded after the split, so "gold%26gems" arrives as one value and not
        // as two arguments.
        Assert.Equal(("yarvo", "shop", "gold&gems"), (action.Scheme, action.Name, action.Metadata["tab"]));
    }

    /// <summary>The next popup comes, however the one before it ends.</summary>
    [Theory]
    [InlineData("popuptool://close")]
    [InlineData("popuptool://quit")]
    [InlineData("popuptool://close", "popuptool://close")]
    [InlineData("popuptool://shop", "popuptool://shop")]
    [InlineData("yarvo://nowhere")]
    [InlineData("https://example.com/?a=1")]
    [InlineData("else://shop")]
    [InlineData("no address")]
    [InlineData("back key")]
    [InlineData("broken page")]
    [InlineData("taken away")]
    public void Every_way_out_leads_to_the_next_popup(params string[] taps)
    {
        Popups = new() { ["summer"] = Summer, ["news"] = new() };
        Fetch("summer", "news");
        Tool.ShowPopup("summer", null);
        Tool.ShowPopup("news", null);
        Until(() => View.Shown == "summer");
        // Taps follow each other without a frame between them, so a second one meets a popup that
        // is already closing. It must not cost "news" its turn.
        foreach (var tap in taps)
        {
            Action act = tap switch
            {
                "back key" => View.GoBack,
                "broken page" => () => View.Break("img-failed-to-load"),
                "taken away" => View.Dispose,
                _ => () => View.Tap(tap),
            };
            act();
        }

        Until(() => View.Shown == "news");
        View.GoBack();
        // Five more seconds show that nothing is loaded a second time once the queue is empty.
        Wait(5);
        Assert.Equal(["summer", "news"], View.Loaded);
    }

    /// <summary>
    /// A reported error is worth three attempts. A page that sends no event, or that claims to be
    /// loaded but is not there, gets only one.
    /// </summary>
    [Theory]
    [InlineData("img-failed-to-load", 3)]
    [InlineData("silence", 1)]
    [InlineData("nothing", 1)]
    public void A_page_that_cannot_be_shown_keeps_nobody_waiting(string fault, int attempts)
    {
        Popups = new() { ["summer"] = Summer, ["news"] = new() };
        View.Faults["summer"] = fault;
        var errors = new List<string>();
        Tool.OnPopupShowError += (id, _) => errors.Add(id);
        Fetch("summer", "news");
        Tool.ShowPopup("summer", null);
        Tool.ShowPopup("news", null);
        Until(() => View.Shown == "news");
        Assert.Equal(attempts, View.Loaded.Count(static id => id == "summer"));
        // The error is reported once for the popup, not once for each attempt.
        Assert.Equal(["summer"], errors);

        // The operator may have repaired the page by the next start, or a picture was damaged, so all is downloaded again.
        Restart();
        Fetch("summer", "news");
        // Only the fault with repeated attempts discards the stored copy. After the other two, and
        // for "news" in each row, the disk has the answer and nothing is asked.
        Assert.Equal(attempts > 1 ? ["summer en", "/sun.png"] : [], Asked);
    }

    [Fact]
    public void Popups_are_there_without_the_service_and_only_missing_pictures_are_fetched_again()
    {
        Popups = new() { ["summer"] = Summer with { Images = [.. Summer.Images!, new ImageData("sea.png", "/sea.png", "sea")] }, ["news"] = new() };
        MissingPictures.Add("/sea.png");
        Fetch("summer", "news");
        Tool.ShowPopup("summer", null);
        Tool.ShowPopup("news", null);
        // "summer" was queued first but lacks a picture, so "news" must not wait for it.
        Until(() => View.Shown == "news");

        Restart();
        MissingPictures.Clear();
        Fetch("summer", "news");
        // The description is asked for again, but "/sun.png" is not, because that picture is
        // already on disk.
        Assert.Equal(["summer en", "/sea.png"], Asked);

        Restart();
        Popups = null;
        Fetch("summer");
        Tool.ShowPopup("summer", null);
        Until(() => View.Shown == "summer");
        // The service notes a request before it fails, so an empty list proves that the tool did
        // not even try.
        Assert.Empty(Asked);
    }

    [Fact]
    public void A_popup_of_another_server_never_stands_in_for_one_of_this()
    {
        // Both servers have a popup with the id "news"; a store that went by the id alone would
        // show "there" to the end.
        Popups = new() { ["news"] = new() { Html = "there" } };
        Fetch("news");
        Restart();
        (Service, Popups) = ("here", new() { ["news"] = new() { Html = "here" } });
        Fetch("news");
        Tool.ShowPopup("news", null);
        Until(() => View.Page == "here en\n");
    }

    /// <summary>A player can get to a hostile server by a link.</summary>
    [Fact]
    public void A_server_that_has_filled_the_disk_keeps_out_no_popups_of_others()
    {
        Popups = new() { ["huge"] = new() { Html = "there" } };
        Fetch("huge");
        // The folder of a popup bears its id, which is how the test finds it without knowing the
        // folders above.
        var folder = Assert.Single(Directory.GetDirectories(Runtime.Options.PersistentFolder, "huge", SearchOption.AllDirectories));
        // 1 << 30 bytes are one gibibyte; setting the length gives the file that size without
        // writing any content.
        using (var picture = File.Create(Path.Combine(folder, "huge.png")))
            picture.SetLength(1 << 30);

        Restart();
        (Service, Popups) = ("here", new() { ["news"] = new() { Html = "here" } });
        Fetch("news");
        Tool.ShowPopup("news", null);
        Until(() => View.Page == "here en\n");
        // The space is won by deleting the popup of the other server, not by refusing the new one.
        Assert.False(Directory.Exists(folder));
    }

    [Fact]
    public void A_popup_follows_the_language_unless_nobody_can_translate_it()
    {
        Popups = new() { ["news"] = new() { Html = "news" } };
        Fetch("news");
        Language = "zh";
        Tool.ShowPopup("news", null);
        // The page was downloaded in "en", so it has to be fetched once more in "zh" before it
        // shows.
        Until(() => View.Page == "news zh\n");

        Restart();
        (Language, Popups) = ("en", null);
        Fetch("news");
        Tool.ShowPopup("news", null);
        // The "zh" page has taken the place of the "en" one on disk. With the service down, a page
        // in the wrong language is better than none.
        Until(() => View.Page == "news zh\n");
    }

    [Fact]
    public void Popups_that_wait_or_are_on_their_way_follow_the_language_too()
    {
        Popups = new() { ["news"] = new() { Html = "news" }, ["late"] = new() { Html = "late" } };
        Fetch("news");
        MayShow = false;
        SecondsToAnswer = 5;
        Tool.UpdatePopupList(["late"]);
        Tool.ShowPopup("news", null);
        Tool.ShowPopup("late", null);
        // Two of the five seconds have passed, so "late" was asked for in "en" and is still on its
        // way when the language changes.
        Wait(2);
        (Language, MayShow) = ("zh", true);
        Until(() => View.Page.Length > 0);
        // Either popup may come first, so only the language at the end of the page is checked.
        Assert.EndsWith(" zh\n", View.Page);
        View.GoBack();
        Until(() => View.Page.Length > 0);
        Assert.EndsWith(" zh\n", View.Page);
    }

    [Fact]
    public void A_popup_whose_page_is_taken_away_before_anybody_has_seen_it_waits_for_its_next_turn()
    {
        Popups = new() { ["news"] = new() };
        var errors = new List<string>();
        Tool.OnPopupShowError += (_, reason) => errors.Add(reason);
        // Silence keeps the popup between loading and showing, which is the moment this test
        // needs.
        View.Faults["news"] = "silence";
        Fetch("news");
        Tool.ShowPopup("news", null);
        Until(() => View.Loaded.Count == 1);

        // A match begins, during which no popup may show.
        MayShow = false;
        Tool.ClosePopup();
        // Left alone, a silent page ends in an error. None may come here, because closing has to
        // end that wait as well.
        Wait(40);
        Assert.Empty(errors);
        Assert.True(Tool.HasPendingPopups);

        View.Faults.Clear();
        MayShow = true;
        Tool.RetryPopups();
        Until(() => View.Shown == "news");
    }

    [Fact]
    public void A_popup_waits_until_the_game_lets_it_come()
    {
        Popups = new() { ["news"] = new() };
        var errors = new List<string>();
        Tool.OnPopupShowError += (_, reason) => errors.Add(reason);
        Fetch("news");
        MayShow = false;
        Tool.ShowPopup("news", null);
        Tool.ShowPopup("stranger", null);
        Tool.RetryPopups();
        Wait(5);
        // "stranger" was never announced, yet it gets the same reason as "news": the game's
        // permission is checked before the id. The retry adds no third error.
        Assert.Equal(["disabled-popup-by-game", "disabled-popup-by-game"], errors);
        Assert.Empty(View.Loaded);

        MayShow = true;
        Assert.True(Tool.HasPendingPopups);
        Tool.RetryPopups();
        Until(() => View.Shown == "news");
        // Showing "news" empties the queue, so "stranger" was not kept in it.
        Assert.False(Tool.HasPendingPopups);
    }

    [Fact]
    public void A_popup_that_the_player_asks_for_comes_before_those_that_wait()
    {
        Popups = new() { ["summer"] = new(), ["news"] = new() };
        Fetch("summer", "news");
        MayShow = false;
        Tool.ShowPopup("news", null);
        // "news" is already waiting when the player's wish begins; "summer" is asked for later and
        // still overtakes it.
        MayShow = IsAwaited = true;
        Tool.ShowPopup("summer", null);
        Until(() => View.Shown.Length > 0);
        Assert.Equal("summer", View.Shown);
    }

    [Theory]
    [InlineData("popuptool://close")]
    [InlineData("popuptool://shop")]
    public void A_popup_that_the_player_asks_for_again_opens_without_a_pause(string tap)
    {
        (Popups, Pause, IsAwaited) = (new() { ["news"] = new() }, 15, true);
        // Fetch creates the tool, so the pause of 15 seconds has to be set before it. Each round
        // below waits only one second after the tap, well within that pause.
        Fetch("news");
        for (var time = 0; time < 3; time++)
        {
            Tool.ShowPopup("news", null);
            Wait(1);
            Assert.Equal("news", View.Shown);
            View.Tap(tap);
            Wait(1);
        }

        // The end of a former pause closes nothing.
        Tool.ShowPopup("news", null);
        // 20 seconds outlast the pause that the last tap began.
        Wait(20);
        Assert.Equal("news", View.Shown);
    }

    [Fact]
    public void A_popup_is_shown_as_soon_as_it_has_come()
    {
        Popups = new() { ["news"] = new() };
        // Fetch would wait for the downloads; this call does not, so the popups below are asked
        // for while they are still on their way.
        Tool.UpdatePopupList(["news", "lost"]);
        var errors = new List<string>();
        Tool.OnPopupShowError += (id, reason) => errors.Add($"{id} {reason}");
        Tool.ShowPopup("lost", null);
        Tool.ShowPopup("news", null);
        Tool.ShowPopup("stranger", null);
        Until(() => View.Shown == "news" && errors.Count == 2);
        // An id that was never announced is refused at once, whereas "lost" fails only when its
        // download has ended without it.
        Assert.Equal(["stranger invalid-popupid", "lost resources-not-available"], errors);
    }

    [Fact]
    public void A_hundred_popups_can_wait()
    {
        Popups = Enumerable.Range(0, 102).ToDictionary(static number => $"{number}", static _ => new PopupJsonData());
        var errors = new List<string>();
        Tool.OnPopupShowError += (id, reason) => errors.Add($"{id} {reason}");
        Tool.UpdatePopupList([.. Popups.Keys]);
        // The calls are 5, then 0 to 100, and no frame runs between them. The second 5 is refused
        // as a duplicate and takes no place, so 0 to 99 fill the hundred places and 100 is one too
        // many.
        foreach (var id in Popups.Keys.SkipLast(1).Prepend("5"))
            Tool.ShowPopup(id, null);

        Assert.Equal(["5 popup-already-visible-and-duplicated-id-in-queue", "100 popup-already-visible-and-max-queue"], errors);
    }

    /// <summary>
    /// The first rows try to leave the folder by the id or by the picture's name. The last three
    /// are plain file names without a path, and are refused too.
    /// </summary>
    [Theory]
    [InlineData("../summer", "sun.png")]
    [InlineData("..", "sun.png")]
    [InlineData("a/b", "sun.png")]
    [InlineData("summer", "../sun.png")]
    [InlineData("summer", ".resources/.")]
    [InlineData("summer", "done.bin")]
    [InlineData("summer", "index.html")]
    [InlineData("summer", "summer.metadata")]
    public void Names_from_outside_lead_nowhere_else(string popup, string picture)
    {
        Popups = new() { [popup] = new() { Images = [new ImageData(picture, "/sun.png", "sun")] } };
        // This ends through the reported failure, since such a popup never counts as downloaded.
        Fetch(popup);
        Assert.False(Tool.IsPopupDownloaded(popup));
        Assert.DoesNotContain("/sun.png", Asked);
    }

    [Fact]
    public void Popups_that_nobody_asks_for_any_more_are_deleted_once_all_have_asked()
    {
        Popups = new() { ["summer"] = Summer, ["news"] = new(), ["old"] = new() };
        Fetch("summer", "news", "old");
        Restart();
        Fetch("summer");
        Wait(30);
        Fetch("news");
        var folders = new DirectoryInfo(Config.ResourcesFolder);
        Wait(40);
        // 70 seconds after the first announcement and 40 after the last, "old" is still there.
        // Deleting it too early would hit popups that are announced late, as "news" was.
        Assert.Equal(3, folders.GetDirectories().Length);
        Until(() => folders.GetDirectories().Length == 2);
        Assert.Empty(Asked);
    }
}
