/*
 * Plays matches with a frog and checks its special, a tongue with a leap after it, and its
 * passive, which poisons enemies nearby and lends poison to the weapons of friends. A test places
 * foxes at chosen distances, uses the special or just waits, and then reads harm, poison and shown
 * effects. Positions and team changes are made on the server, and ticks must pass before their
 * effects are read. Leave, Part and ArePoisoned serve several tests; they act on or read the foes
 * of the match they are given.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class FrogTests
{
    [Theory]
    [InlineData(false, 7)]
    [InlineData(true, 7)]
    [InlineData(false, 1.2f)]
    public void Its_tongue_holds_an_enemy_and_the_frog_leaps_after_it(bool host, float distance)
    {
        using var match = new SpecialMatch("Frog", host, new Vector3(distance, 0, 0), new Vector3(0, 0, 4));
        Assert.True(match.Use());
        match.World.Ticks(40);
        Assert.Equal([true, false], match.AreHurt);
        // The frog must end at most 2.2 units short of where the enemy stood and not beyond it:
        // for a distance of 7 that is 4.8 to 7. For 1.2 the range begins at -1, so a close enemy
        // must not make it overshoot.
        Assert.InRange(match.Position.X, distance - 2.2f, distance);
        Assert.All(match.World.Clients, client => Assert.Equal(["+LittleKiss 0", "+LittleKiss 1", "+LittleKiss 2"], match.Shown(client).Where(static entry => entry.Contains("Kiss"))));
        // The fox has to go first, since the frog's passive goes on as long as an enemy is near
        // and would count as something left over.
        Part(match);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData(1.5f)]
    [InlineData(3)]
    [InlineData(4.5f)]
    public void Its_tongue_passes_nobody_while_the_server_is_slow(float distance)
    {
        using var match = new SpecialMatch("Frog", foes: new Vector3(distance, 0, 0));
        Assert.True(match.Use());
        // Ten frames of 0.2 seconds make two seconds in coarse steps. A tongue that looked just at
        // its place at the end of a frame could jump over a fox standing in between, which is why
        // several distances are tried.
        for (var i = 0; i < 10; i++)
            match.World.Frame(0.2);

        Assert.Equal([true], match.AreHurt);
    }

    [Theory]
    [InlineData(2.2f)]
    [InlineData(4.3f)]
    public void It_leaps_to_a_wall_and_not_through_it(float distance)
    {
        using var match = new SpecialMatch("Frog");
        match.OnServer(() =>
        {
            var wall = new SceneObject("Wall") { Layer = 13 };
            wall.Transform.Position = new Vector3(distance, 0, 0);
            // The box is 0.34 thick around its centre, so for a distance of 2.2 its near face is
            // at 2.03. The frog must come within one unit of the centre and not pass it.
            wall.AddComponent<BoxCollider>().Size = new Vector3(0.34f, 6, 5);
        });
        Assert.True(match.Use());
        match.World.Ticks(40);
        Assert.InRange(match.Position.X, distance - 1, distance);
    }

    /// <summary>The cooldown begins when the tongue has returned.</summary>
    [Fact]
    public void It_stays_where_it_is_when_nobody_is_there()
    {
        using var match = new SpecialMatch("Frog", foes: new Vector3(0, 0, 4));
        Assert.True(match.Use());
        match.World.Ticks(60);
        Assert.InRange(match.Position.Length(), 0, 0.1f);
        // This is the rest of the cooldown after 60 ticks. A remainder of 130 to 165 puts its end
        // 190 to 225 ticks after the use.
        Assert.InRange(match.Number<int>(NetworkDataType.NextAvailableTick) - match.World.Server.Tick, 130, 165);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("stun", 5)]
    [InlineData("death", 5)]
    [InlineData("stun", 14)]
    [InlineData("death", 14)]
    public void It_is_free_again_when_it_is_stopped(string what, int ticks)
    {
        // The fox is far enough away that 5 and 14 ticks interrupt the special at two different
        // moments. In both cases the frog must end with nothing left of it.
        using var match = new SpecialMatch("Frog", foes: new Vector3(7.5f, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(ticks);
        match.Suffer(what);
        match.World.Ticks(60);
        Part(match);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Enemies_near_it_suffer_until_a_little_after_they_have_left(bool host)
    {
        using var match = new SpecialMatch("Frog", host, new Vector3(2, 0, 0), new Vector3(5, 0, 0));
        match.World.Ticks(45);
        // The foxes stand at 2 and 5 units, so the reach of the passive must end somewhere
        // between.
        Assert.Equal([true, false], match.AreHurt);
        Assert.All(match.Spectators, side => Assert.Equal(["passive +ColorfulMenace"], match.Shown(side)));
        Leave(match);
        // The poison outlasts the nearness: it must still work 20 ticks after the fox has left and
        // be gone after 40.
        match.World.Ticks(20);
        Assert.Equal([true, false], ArePoisoned(match));
        match.World.Ticks(20);
        Assert.Equal([false, false], ArePoisoned(match));
    }

    [Theory]
    [InlineData("stun")]
    [InlineData("death")]
    public void Nobody_stays_poisoned_who_leaves_while_it_is_out_of_action(string what)
    {
        using var match = new SpecialMatch("Frog", foes: new Vector3(2, 0, 0));
        match.World.Ticks(20);
        match.Suffer(what);
        // The frog is already out of action when the fox leaves, so the poison has to end without
        // the frog noticing the departure in its usual state.
        match.World.Ticks(2);
        Leave(match);
        match.World.Ticks(40);
        Assert.Equal([false], ArePoisoned(match));
        Assert.All(match.World.Clients, side => Assert.Contains("passive -ColorfulMenace", match.Shown(side)));
        // Both sides of this comparison are truth values. After a stun the last entry must be the
        // passive coming back; after death it must be something else, so the passive has not
        // returned.
        Assert.Equal(what == "stun", match.Shown(match.World.Clients[1])[^1] == "passive +ColorfulMenace");
    }

    [Fact]
    public void Its_friends_poison_with_their_weapons_what_they_hit()
    {
        using var match = new SpecialMatch("Frog", foes: [new Vector3(2, 0, 0), new Vector3(9, 0, 0)]);
        match.MakeFriends();
        match.World.Ticks(20);
        // The friend at 2 units carries one poison and the one at 9 none. The counts also show
        // that the frog does not stack a new poison on the weapon as time passes.
        Assert.Equal([1, 0], CountPoisons());
        Assert.All(match.World.Clients, side => Assert.Equal("effect +PoisonHands", match.ShownOf(side, match.Foes[0])));
        Leave(match);
        match.World.Ticks(40);
        // A friend keeps the poison for a while after leaving: it is still there after 40 ticks
        // and gone after 80.
        Assert.Equal([1, 0], CountPoisons());
        match.World.Ticks(40);
        Assert.Equal([0, 0], CountPoisons());
        Assert.Equal([false, false], match.AreHurt);

        int[] CountPoisons() => match.OnServer(() => Array.ConvertAll(match.Foes, static friend => friend.GetComponent<StatusShootProvider>()!.GetStatusShootArray().Length));
    }

    /// <summary>Each gives poison to the other's weapon.</summary>
    [Fact]
    public void Two_in_a_team_go_on_poisoning_whom_they_shoot()
    {
        using var match = new SpecialMatch("Frog", foes: new Vector3(2, 0, 0));
        var mate = match.Join("FrogController", new Vector3(0, 0, 20));
        foreach (var side in match.World.Sides)
        {
            // The teams are changed on all sides of the match, so that clients and server agree on
            // who is a friend. The size is raised to two first, and the mate leaves its old team
            // before it joins that of the frog, which is named by the frog's NetId.
            side.Run(() =>
            {
                GameCore.TeamManager!.SetTeamSize(2);
                GameCore.TeamManager.RemovePlayer(mate.NetId);
                GameCore.TeamManager.AddPlayer($"{match.Animal.NetId}", mate.NetId);
            });
        }

        // The mate joins 20 units away and is brought close after the teams are set, so the two
        // frogs are friends by the time they meet. The following ticks let their passives act.
        match.OnServer(() => mate.GetComponent<MovementController>()!.SyncWarp(new Vector3(2, 0, 1)));
        match.World.Ticks(10);
        // The hit is delivered without a shot. It carries whatever statuses the mate's weapon
        // holds at this moment, which is how poison lent by the other frog reaches the fox.
        match.OnServer(() => HitDelivery.Deliver(match.Foes[0].SceneObject, new HitData(
            mate.NetId, 1, 1, 0, Vector3.UnitX, Vector3.Zero, 0, SkillCategory.Bow, SkillSubCategory.BowWood, IsCritical: false, mate.GetComponent<StatusShootProvider>()!.GetStatusShootArray())));
        match.World.Ticks(60);
        var poison = match.OnServer(static () => Runtime.Current.Get<AssetDatabase>().Load<StatusBehaviour>("PoisonDamageStatusBehaviour")!.BehaviourKey);
        // Asking by source keeps the two apart: poison from one frog cannot hide that the other's
        // has run out.
        Assert.All([match.Animal, mate], frog => Assert.True(match.OnServer(() => match.Foes[0].GetComponent<StatusSystem>()!.HasBehaviourActiveBySource(poison, frog.NetId))));

        // Enemies who change sides, as guards do, get well again. When their master dies, they are enemies once more.
        match.MakeFriends();
        match.World.Ticks(40);
        Assert.Equal([false], ArePoisoned(match));
        match.OnServer(() => GameCore.TeamManager!.RemovePlayer(match.Foes[0].NetId));
        match.World.Ticks(70);
        Assert.Equal([true], ArePoisoned(match));
        // The former friend must also lose the poison on its own weapon, or it would go on using
        // the frog's gift against the frog.
        Assert.Empty(match.OnServer(() => match.Foes[0].GetComponent<StatusShootProvider>()!.GetStatusShootArray()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Its_friends_have_clean_weapons_again_when_it_is_taken_out_of_the_match(bool host)
    {
        using var match = new SpecialMatch("Frog", host, new Vector3(2, 0, 0));
        match.MakeFriends();
        match.World.Ticks(20);
        Assert.All(match.Spectators, side => Assert.Equal("effect +PoisonHands", match.ShownOf(side, match.Foes[0])));
        // The frog is removed outright instead of dying, so it is no longer there to take its
        // poison back. The friend's weapon must still lose it, on the server and in what
        // spectators see.
        match.OnServer(() => ServerSpawnController.UnSpawn(match.Animal.SceneObject));
        match.World.Ticks(80);
        Assert.All(match.Spectators, side => Assert.EndsWith("effect -PoisonHands", match.ShownOf(side, match.Foes[0])));
        Assert.Empty(match.OnServer(() => match.Foes[0].GetComponent<StatusShootProvider>()!.GetStatusShootArray()));
    }

    /// <summary>Moves the other fox away, and waits until its passive ends: foxes run faster for a while after damage, such as the frog's poison.</summary>
    private static void Part(SpecialMatch match)
    {
        Leave(match);
        match.World.Ticks(120);
    }

    /// <summary>
    /// Moves the first foe alone, to a place far outside the passive's reach. Other foes stay where
    /// they are.
    /// </summary>
    private static void Leave(SpecialMatch match) => match.OnServer(() => match.Foes[0].GetComponent<MovementController>()!.SyncWarp(new Vector3(20, 0, 0)));

    /// <summary>
    /// Gives one answer per foe, in the order of Foes, as the server sees it. The source of the
    /// poison does not matter here.
    /// </summary>
    private static bool[] ArePoisoned(SpecialMatch match) => match.OnServer(() =>
    {
        var poison = Runtime.Current.Get<AssetDatabase>().Load<StatusBehaviour>("PoisonDamageStatusBehaviour")!.BehaviourKey;
        return Array.ConvertAll(match.Foes, foe => foe.GetComponent<StatusSystem>()!.HasBehaviourActive(poison));
    });
}
