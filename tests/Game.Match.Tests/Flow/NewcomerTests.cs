/*
 * Lets players join late, or drop out and connect again, and compares what the server knows with
 * what the clients see. A return is a stopped client followed by a new visitor of the same name,
 * who gets a side of his own and keeps nothing from the old program. References and ids taken on
 * the server before the break are used after it, so these tests also rely on the character
 * outliving the connection.
 */
using Game.Match.Abilities;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Tests.Flow;

/// <summary>Tests players who meet strangers, come late, or come back in the middle of something.</summary>
public sealed class NewcomerTests
{
    [Fact]
    public void Who_comes_late_to_a_death_match_is_armed_like_the_others()
    {
        using var match = OpenMatch.Dedicated(gameMode: "deathmatch");
        match.Join("ann");
        match.Wait(2);
        match.Join("bob");
        match.ServerSide.Run(() => Assert.All(
            match.Referee.PlayersCollection.AllInGamePlayers,
            static player => Assert.Contains(player.GetComponent<GameInventoryController>()!.WeaponSkills, static weapon => weapon.Skill != null)));
    }

    [Fact]
    public void Who_comes_back_to_the_lobby_finds_everybody_on_the_map()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 30);
        match.Join("ann");
        var bob = match.Join("bob");
        match.Wait(3);
        bob.Side.Run(bob.Client.Stop);
        match.Wait(0.5);

        var back = match.Join("bob");
        // The index starts at -1, so the lookup below fails if no update ever arrives.
        var (known, own) = ((Players: 0, Guards: 0), -1);
        back.Side.Run(() => Runtime.Current.Get<LandingPositionHolder>().Behaviour!.OnUpdatePlayerPosition += (players, guards, index, _) => (known, own) = ((players.Count, guards.Count), index));
        match.Wait(8);
        var players = match.Referee.MatchMaker.MatchMakingPlayers;
        // The index comes from bob's client but is looked up in the server's list, so both must
        // have the players in the same order.
        Assert.Equal("bob", players[own].GetComponent<PlayerController>()!.PlayerId);
        Assert.InRange(own, 0, known.Players - 1);
        Assert.Equal(match.Referee.PlayersCollection.GuardsInGame.Count, known.Guards);
    }

    [Fact]
    public void Whoever_is_helped_up_while_he_comes_back_can_fight()
    {
        using var match = OpenMatch.Dedicated(gameMode: "trio", delay: 0.05);
        var ann = match.Join("ann");
        match.Wait(1);
        // Taken from the server's object before the break, because the revival below must reach
        // the same character.
        var health = match.ServerSide.Find(ann.Own!).GetComponent<HealthController>()!;
        match.Kill([health.SceneObject]);
        ann.Side.Run(ann.Client.Stop);
        match.Wait(0.5);

        // Join would let two seconds pass. Connecting by hand and checking every 0.05 seconds
        // places the revival right after the character appears on the new client, while the return
        // is still fresh.
        var back = match.Announce("ann");
        back.Connect();
        Patience.Until(() => back.Own.Exists(), () => match.Wait(0.05));

        match.ServerSide.Run(() => health.Revive(null));
        match.Wait(1);
        Assert.False(back.Side.Run(() => back.Own!.GetComponent<GameInventoryController>()!.IsInventoryLocked));
    }

    [Fact]
    public void A_ladybug_flies_for_its_returning_player_as_for_everybody()
    {
        using var match = OpenMatch.Dedicated(animals: ["ladybug", "frog", "lion", "cat"]);
        match.Characters["ann"] = "ladybug";
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Wait(4);
        ann.Do(static input => input.SpecialInputDown(null));
        match.Wait(1);
        var netId = ann.Own!.NetId;
        ann.Side.Run(ann.Client.Stop);
        match.Wait(0.5);

        var back = match.Join("ann");
        for (var uses = 0; uses < 2; uses++)
        {
            match.Wait(3);
            // Distinct leaves one value only if all three sides agree: true, true, false would
            // leave two and fail. Whether the ladybug is flying at this moment does not matter.
            Assert.Single(new[] { match.ServerSide, back.Side, bob.Side }.Select(Flies).Distinct());
            back.Do(static input => input.SpecialInputDown(null));
        }

        bool Flies(MatchSide side) => side.Run(() =>
        {
            var abilities = SceneObjectContainer.GetSceneObjectsWithTag("Player").Select(static player => player.GetComponent<AbilitySystem>()!).First(player => player.NetId == netId);
            return abilities.IsActive(abilities.InventoryController!.AbilityGraphId);
        });
    }

    [Fact]
    public void The_rats_of_a_bot_leave_with_it()
    {
        using var match = OpenMatch.Dedicated(animals: ["rat"]);
        // Players are frogs unless told otherwise, and this match offers only rats.
        match.Characters["ann"] = match.Characters["bob"] = "rat";
        match.Join("ann");
        match.Wait(20);
        match.Join("bob");
        match.Wait(5);
        match.ServerSide.Run(() =>
        {
            var present = match.Referee.PlayersCollection.AllInGamePlayers.Select(static player => player.GetComponent<PlayerController>()!.NetId).ToHashSet();
            var rats = SceneObjectContainer.GetSceneObjectsWithTag("Player").Select(static player => player.GetComponent<PlayerController>()!).Where(static player => player.IsChild).ToArray();
            // Assert.All passes on an empty list, so there must be rats for the check below to
            // mean anything.
            Assert.NotEmpty(rats);
            Assert.All(rats, rat => Assert.Contains(rat.ParentNetId, present));
        });
    }
}
