/*
 * Exercises the rankings, both on their own screen and as a tab of the progress screen. A test
 * replaces the answer to the getTop request, taps a tab and then reads the rows of the list and
 * the two edge copies of the player's own row. Some tests hold the answer back with a
 * TaskCompletionSource to choose the moment at which it arrives. Answers for a tab must be set
 * before the tap that requests it.
 */
using Engine.Ui;
using Game.Account.Routes;
using Game.Platform.Preferences;
using Game.Screens.Players;
using Game.Screens.Rankings;
using Game.Screens.TrophyRoad;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Rankings;

public sealed class RankingTests : ScreenTest
{
    /// <summary>
    /// The route whose answer the tests replace. Its arguments carry the animal for which players
    /// are ranked.
    /// </summary>
    private const string Best = "metagame.rankingHandler.getTop";

    /// <summary>
    /// Reads the list anew at each access, so a row taken before a tab change or an answer may no
    /// longer belong to the list.
    /// </summary>
    private IReadOnlyList<RankingCellInfo> Ranked => [.. Find<List>("rows").Items.Cast<RankingCellInfo>()];

    /// <summary>Whether the player's own row sticks to the upper or the lower edge.</summary>
    private (bool Above, bool Below) Pinned => (Shows("ownAbove"), Shows("ownBelow"));

    [Fact]
    public void Who_is_not_among_the_best_sees_himself_below_them_until_he_gets_there()
    {
        Open<RankingScreenViewController>();
        Wait(0.5);
        // The player at rank 4127 follows as one more row after the 100 best, which makes 101.
        Assert.Equal((101, 4127u, true), (Ranked.Count, Ranked[^1].Rank, Ranked[^1].ItsPlayerCell));
        Assert.Equal((false, true), Pinned);
        Assert.Equal(["flag_cn", "flag_us", "flag_cn"], [Ranked[0].Flag!.Name, Ranked[1].Flag!.Name, Ranked[^1].Flag!.Name]);

        // Once the real row is in view, neither edge may show a copy of it.
        Find<List>("rows").JumpTo(Ranked[^1], 0);
        Wait(0.5);
        Assert.Equal((false, false), Pinned);
        Assert.False(PlayerPreferences.CheckHasSeenLeaderBoards());
    }

    [Fact]
    public void Who_is_among_the_best_stays_in_sight_at_the_top()
    {
        Open<RankingScreenViewController>();
        // The player's own id sits at index 2. Ranks count from 1, so he is expected at 3, and no
        // extra row is added for him.
        Answer(Best, _ => new GetTopAnswer { Code = QuenzaCodes.Ok, Ranking = { Enumerable.Range(0, 100).Select(index => new Player { Id = index == 2 ? Account.Player.Data.Id : $"{index}", Name = $"Player {index}" }) } });
        Tap("Country");
        Wait(0.5);
        Assert.Equal([3u], Ranked.Where(static row => row.ItsPlayerCell).Select(static row => row.Rank));
        Assert.Equal((false, false), Pinned);

        // Row 50 lies far below the player's third place, so his copy must now stick to the upper
        // edge.
        Find<List>("rows").JumpTo(Ranked[50], 0);
        Wait(0.5);
        Assert.Equal((true, false), Pinned);
        Tap("ownAbove");
        On<PlayerProfileViewController>();
    }

    [Fact]
    public void The_players_row_is_in_its_place_in_the_first_picture_of_a_ranking()
    {
        // Left open on purpose: the request hangs until SetResult, so the test sees the very
        // moment at which the rows appear.
        var answer = new TaskCompletionSource<IMessage>();
        Open<RankingScreenViewController>();
        Answer(Best, answer.Task);
        Tap("Country");
        answer.SetResult(new GetTopAnswer { Code = QuenzaCodes.Ok, Ranking = { Enumerable.Range(0, 100).Select(static index => new Player { Id = $"{index}", Name = $"Player {index}" }) } });
        Assert.True(Comes(() => Ranked.Count == 101));
        // There is no Wait between the arrival of the rows and this check. A copy that is pinned
        // only some time later would fail here.
        Assert.Equal((false, true), Pinned);
    }

    [Fact]
    public void A_late_answer_does_not_show_in_another_ranking()
    {
        var late = new TaskCompletionSource<IMessage>();
        Open<RankingScreenViewController>();
        Answer(Best, late.Task);
        Tap("Country");
        Tap("Clans");
        Wait(0.5);
        // The answer for Country arrives while Clans is open, so it must not replace the rows of
        // the clans.
        late.SetResult(new GetTopAnswer { Code = QuenzaCodes.Ok, Ranking = { new Player { Id = "late", Name = "Late" } } });
        Wait(0.5);
        Assert.All(Ranked, static row => Assert.True(row.IsClan));
        Assert.False(Shows("animals"));

        // The late answer was not lost: it shows under Country, with no Wait after the tap.
        Tap("Country");
        Assert.Equal("Late", Ranked[0].Name);
    }

    [Fact]
    public void A_ranking_that_did_not_come_can_be_asked_for_again()
    {
        Open<RankingScreenViewController>();
        Answer(Best, static _ => throw new RequestException(QuenzaCodes.NotFound, "no such page"));
        Tap("Country");
        See("We couldn't load the ranking. Is your internet on?");
        // Replaces the failing answer for the same route, and must come before the tap on retry,
        // which sends the request again.
        Answer(Best, static _ => new GetTopAnswer { Code = QuenzaCodes.Ok, Ranking = { new Player { Id = "bo", Name = "Bo" } } });
        Tap("retry");
        Assert.Equal("Bo", Ranked[0].Name);
    }

    [Fact]
    public void An_animal_ranks_players_by_its_own_trophies()
    {
        var asked = new List<string>();
        Open<RankingScreenViewController>();
        Answer(Best, args =>
        {
            asked.Add(((GetTopArgs)args).Char);
            // The ranking is empty, so the player's own row is the only one and Single can read
            // his score.
            return new GetTopAnswer { Code = QuenzaCodes.Ok };
        });
        // The animal is tapped by its trophy count. The request must then name the cat, and the
        // player's row must carry 214, the cat's trophies.
        Tap("214");
        Wait(0.5);
        Assert.Equal(["cat"], asked);
        Assert.Equal(214, Ranked.Single().Score);
    }

    [Fact]
    public void The_page_among_the_players_progress_begins_with_friends_and_asks_for_each_ranking_once()
    {
        var asked = new List<string>();
        // The samples go into the account before the screen opens, since the first tab shows
        // friends and the cat's 214 trophies from there.
        RankingSamples.Furnish(Account);
        Answer(Best, args =>
        {
            asked.Add(((GetTopArgs)args).Char);
            return new GetTopAnswer { Code = QuenzaCodes.Ok, Ranking = { new Player { Id = "bo", Name = "Bo", Score = 60 } } };
        });
        Open<ProgressionViewController>(Account, new ProgressWish(ProgressionTabType.Leaderboards, "cat"));
        Wait(0.5);
        Assert.Equal([214], Ranked.Where(static row => row.ItsPlayerCell).Select(static row => row.Score));
        Assert.False(PlayerPreferences.CheckHasSeenLeaderBoards());

        // World is visited twice. The list of requests checked further down still holds "cat" only
        // once, so the second visit reuses the first answer.
        foreach (var tab in new[] { "World", "Friends", "World" })
        {
            Tap(tab);
            Wait(0.5);
        }

        Assert.Equal(("Bo", 3), (Ranked[0].Name, Ranked[0].CharRank));
        Tap("Bo");
        Wait(0.5);
        Assert.True(Find<Button>("clan").Interactable);
        GoBack();
        // Another trophy count chooses another animal, which adds the single request for "rhino".
        Tap("1,310");
        Wait(0.5);
        Assert.Equal(["cat", "rhino"], asked);

        Tap("Clans");
        Wait(0.5);
        Assert.False(Shows("travellers"));
        Tap("Mastery");
        See("Rhino");
    }

    [Fact]
    public void Scrolling_makes_no_garbage()
    {
        Open<RankingScreenViewController>();
        // The first second lets the screen open and fill its rows, so that their creation is not
        // counted as garbage of scrolling.
        Wait(1);
        Assert.InRange(CountGarbage("rows"), 0, 1000);
    }
}
