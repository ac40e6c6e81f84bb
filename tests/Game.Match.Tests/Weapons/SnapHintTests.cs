/*
 * Checks that the target which the server picks for a player's skill and the one hinted at on his
 * client agree. A single test walks through the stages: the nearest fox is chosen, aiming holds
 * it, the end of the aim releases it, and death clears it. The server's choice is read through
 * Target, the client's through an Eye on its copy of the hunter.
 */
using System.Numerics;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Abilities;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

public sealed class SnapHintTests
{
    private static readonly Vector3 Place = new(40, 0, 0);

    /// <summary>While the player aims, the target stays the same, even if another one comes nearer. It can change again after the aim.</summary>
    [Fact]
    public void A_player_is_shown_whom_his_skill_would_take()
    {
        using var world = new AbilityWorld(1, "<AbilityGraphItem/>");
        var hunter = world.Match.Spawn<SnapHintController>("Hunter", world.Match.Clients[0], Place);
        world.Match.Ticks(2);
        // Added before the first fox spawns, so the Eye is there when the first target is
        // reported.
        var shown = world.Match.Clients[0].Run(() => world.Match.Clients[0].Find(hunter).SceneObject.AddComponent<Eye>());
        var near = world.Match.Spawn<HealthController>("FoxController", position: Place + 4 * Vector3.UnitZ);
        world.Match.Spawn<HealthController>("FoxController", position: Place + 30 * Vector3.UnitZ);
        world.OnServer(() =>
        {
            var bow = GameCore.Config.SkillsConfig.SkillConfigObject!.SkillObjects.Find(static skill => skill.Category == SkillCategory.Bow)!;
            Assert.True(hunter.GetComponent<GameInventoryController>()!.AddSkill(bow.GetSkillProfile(SkillRarity.Uncommon)!, out _));
        });
        world.Match.Ticks(10);
        Assert.Equal(near.SceneObject, Target());
        // The client has its own copy of the fox, so the two are compared by position and not as
        // objects.
        Assert.Equal(near.Transform.Position, shown.Target!.Transform.Position);

        var skill = hunter.GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.FirstWeapon)!;
        world.OnServer(() => hunter.UpdateAimRotation(skill, Vector2.UnitY, isCancelling: false));
        // This fox is 2 units away and the chosen one 4, so without the hold that aiming gives,
        // the target would change within the next ticks.
        var nearer = world.Match.Spawn<HealthController>("FoxController", position: Place + 2 * Vector3.UnitZ);
        world.Match.Ticks(5);
        Assert.Equal(near.SceneObject, Target());

        world.OnServer(hunter.StopAimRotation);
        world.Match.Ticks(5);
        Assert.Equal(nearer.SceneObject, Target());

        // Far more damage than a player can bear; a dead hunter must lose his target on the server
        // and the hint on his client.
        world.OnServer(() => hunter.GetComponent<HealthController>()!.TakeDamage(99999, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        world.Match.Ticks(5);
        Assert.Null(Target());
        Assert.Null(shown.Target);

        // Passes clearTarget: false because the target is read several times and a check must not
        // change it. A null result stands for no target.
        SceneObject? Target() => world.Match.Server.Run(() => hunter.GetTarget(clearTarget: false)?[0].SceneObject);
    }

    private sealed class Eye : Component, ISnapHint
    {
        public SceneObject? Target { get; private set; }

        public void OnTargetChange(SceneObject target, SceneObject origin, InventorySlotType slot) => Target = target;

        public void OnHintReset(InventorySlotType slot) => Target = null;
    }
}
