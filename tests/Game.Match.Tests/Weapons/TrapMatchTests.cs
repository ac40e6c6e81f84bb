/*
 * Tests whom a trap bites and what it keeps its victim from doing. The first test takes bots from
 * a trio match and warps a friend and an enemy of the owner onto a trap, one after the other, with
 * the owner in play or already out. The second locks an animal's feet as a trap does and tries its
 * special during and after the lock.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

public sealed class TrapMatchTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_trap_spares_the_friends_of_whoever_set_it_even_when_he_is_out(bool isOut)
    {
        using var match = OpenMatch.Dedicated(gameMode: "trio");
        match.Join("ann");
        match.Wait(6);
        var bots = match.Referee.PlayersCollection.BotsInGame.Select(static bot => bot.GetComponent<PlayerController>()!).ToArray();
        var owner = bots[0];
        // The owner is left out of the search because he counts as his own team. Both bots are
        // picked before he dies, since IsFriend needs his team.
        var friend = bots[1..].First(IsFriend);
        var enemy = bots[1..].First(bot => !IsFriend(bot));
        if (isOut)
        {
            match.Kill([owner.SceneObject]);
            match.ServerSide.Run(() => owner.GetComponent<HealthController>()!.DoOnDieLogic());
            // Makes sure that the second case really runs without a team for the owner, so the
            // trap cannot look it up when the victim steps in.
            Assert.False(match.Referee.TeamManager.HasTeam(owner.NetId));
        }

        Assert.Equal((false, true), (IsBitten(friend), IsBitten(enemy)));

        bool IsFriend(PlayerController bot) => match.Referee.TeamManager.IsSameTeam(owner.NetId, bot.NetId, strongOnly: true);

        // Sets a fresh trap under the victim and compares his health before and after. He is
        // warped away at the end, so the next victim does not meet him on the same spot.
        bool IsBitten(PlayerController victim)
        {
            var health = victim.GetComponent<HealthController>()!;
            var before = health.CurrentHealth;
            match.ServerSide.Run(() =>
            {
                victim.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, 0));
                var trap = GameCore.Instance!.SceneObjectFactory.Instantiate<TrapController>(new Vector3(10, 0, 0), Quaternion.Identity);
                trap.Setup(damage: 100, ticksDuration: 5, owner.NetId);
                ServerSpawnController.SpawnObject(trap.SceneObject);
            });
            match.Wait(1);
            match.ServerSide.Run(() => victim.GetComponent<MovementController>()!.SyncWarp(new Vector3(-10, 0, 0)));
            match.Wait(0.2);
            return health.CurrentHealth < before;
        }
    }

    [Theory]
    [InlineData("Fox")]
    [InlineData("Rhino")]
    [InlineData("Panther")]
    [InlineData("Raccoon")]
    public void Nobody_wastes_a_special_in_a_trap_that_needs_free_feet(string animal)
    {
        using var match = new SpecialMatch(animal);
        // The lock lasts 20 ticks. The first try comes after 10 and must be refused; the next
        // after 30 must work, which shows that the refusal did not use up the special.
        match.OnServer(() => match.Of<MovementController>().LockMovement(LockOrigin.Trap, 20, int.MaxValue));
        match.World.Ticks(10);
        Assert.False(match.Use());
        match.World.Ticks(20);
        Assert.True(match.Use());
        match.World.Ticks(40);
        // The animal has to have moved, because a special that is accepted but leaves it on the
        // spot would also pass the check above.
        Assert.True(match.Position.X > 0.5f);
    }
}
