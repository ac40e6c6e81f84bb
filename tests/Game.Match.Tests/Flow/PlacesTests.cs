/*
 * Connects more players to a match than it can or may take, and checks who gets a character, who
 * is told to wait, and when the waiting ends. Visitors are prepared first and connected later, so
 * that a test can set how they load or who listens. Time passes only through the waits of the
 * match, and the lengths of these waits decide which deadlines are over at each check. Where a
 * match ends, the same name joins again to show that the next one takes him.
 */
using Game.Match.Flow;
using Game.Match.Network;

namespace Game.Match.Tests.Flow;

/// <summary>Tests which players a match accepts, and which have to wait for the next one.</summary>
public sealed class PlacesTests
{
    [Fact]
    public void Nobody_comes_back_as_somebody_else_after_his_death()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Join("ann");
        var bob = match.Join("bob");
        match.Wait(1);
        // Her character is looked up while she is still connected, and dies before she leaves.
        match.Kill([match.ServerSide.Find(ann.Own!).SceneObject]);
        ann.Side.Run(ann.Client.Stop);
        // Counted after Ann has gone, so that any difference later comes from Cathy.
        var people = match.Referee.PlayersCollection.RealPlayersPool.Count;

        var again = match.Prepare("cathy");
        // This also connects her.
        var waits = new Waits(again);
        match.Wait(8);
        Assert.True(waits.IsTold);
        Assert.True(again.Side.Run(() => again.Client.IsConnected));
        Assert.False(again.Own.Exists());
        // Somebody who waits is connected, but is shown no player of the running match.
        Assert.Empty(again.Seen);
        Assert.Equal(people, match.Referee.PlayersCollection.RealPlayersPool.Count);
        Assert.DoesNotContain("cathy", bob.Seen.Keys);

        match.LetWin("bob");
        match.Wait(20);
        Assert.False(again.Side.Run(() => again.Client.IsConnected));
        Assert.True(match.Join("cathy").Own.Exists());
    }

    [Fact]
    public void Nobody_keeps_a_spare_life_in_the_lobby()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 5);
        match.ExpectsErrors = true;
        var ann = match.Prepare("ann");
        var (spare, late) = (match.Prepare("spare"), match.Prepare("late"));
        // Set before connecting, because the client looks at it as soon as its arena is loaded.
        spare.LoadsSlowly = late.LoadsSlowly = true;
        foreach (var visitor in (Visitor[])[ann, spare, late])
            visitor.Connect();

        match.Wait(20);
        Assert.True(ann.Own.Exists());

        // Even if no bot is left whose place he could take.
        match.Kill(match.Referee.PlayersCollection.BotsInGame);
        late.FinishLoading();
        match.Wait(1);
        Assert.True(late.Own.Exists());

        // Together with the waits above, about 111 seconds have passed since he connected. A place
        // is still kept for the late one after 20 seconds, but no longer for this one.
        match.Wait(90);
        spare.FinishLoading();
        match.Wait(1);
        Assert.False(spare.Own.Exists());
    }

    [Fact]
    public void A_match_ends_for_who_waits_once_nobody_can_return_to_his_character()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Join("ann");
        match.Wait(1);
        // Kept for later, when Ann's client is gone and can no longer lead to it.
        var character = match.ServerSide.Find(ann.Own!).SceneObject;
        ann.Side.Run(ann.Client.Stop);
        var bob = match.Prepare("bob");
        bob.Connect();
        match.Wait(40);
        Assert.True(bob.Side.Run(() => bob.Client.IsConnected));
        Assert.Equal(MatchState.Running, match.Referee.State);

        // Until now Ann could have come back, so the match went on without any connected player.
        // With her character dead nobody can, and Bob is sent off to the next match.
        match.Kill([character]);
        match.Wait(10);
        Assert.False(bob.Side.Run(() => bob.Client.IsConnected));
        Assert.True(match.Join("bob").Own.Exists());
    }

    [Fact]
    public void A_full_match_takes_nobody_else()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 20, gameMode: "deathmatch");
        Visitor[] visitors = [.. Enumerable.Range(1, 12).Select(number => match.Prepare($"guest {number}"))];
        foreach (var visitor in visitors)
            visitor.Connect();

        match.Wait(4);
        Assert.Equal(10, match.Referee.PlayersCollection.RealPlayersPool.Count);
        Assert.Equal(10, visitors.Count(static visitor => visitor.Own.Exists()));
        // The lobby would last 20 seconds, but only four have passed: a full match starts at once.
        Assert.Equal(MatchState.Running, match.Referee.State);

        // A player who loses the connection keeps the place in the match.
        var first = visitors.First(static visitor => visitor.Own.Exists());
        // Which ten of the twelve get in is not fixed, so the name is read from one who did, and
        // before his client stops.
        var name = first.Own!.Profile!.PlayerId;
        first.Side.Run(first.Client.Stop);
        match.Wait(0.5);
        var other = match.Prepare("guest 13");
        // He asks before the owner of the place returns, and would get it if it were free.
        other.Connect();
        Assert.True(match.Join(name).Own.Exists());
        Assert.False(other.Own.Exists());
    }

    private sealed class Waits : IGameNetworkClientObserver
    {
        public Waits(Visitor visitor)
        {
            visitor.Connect();
            visitor.Side.Run(() => visitor.Client.AddObserver(this));
        }

        public bool IsTold { get; private set; }

        public void OnWaitForNextMatch() => IsTold = true;
    }
}
