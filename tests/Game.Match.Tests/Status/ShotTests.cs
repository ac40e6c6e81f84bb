/*
 * Checks how an attacker's statuses travel with its hits. StatusShootProvider hands out an array
 * that a shot carries along in its HitData, whereas ProjectileStatusController keeps the statuses
 * with the attacker, and the victim's controller finds them by the attacker's id and the skill
 * category.
 */
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Tests.Status;

public sealed class ShotTests
{
    private const string Statuses = "<TimedStatusBehaviour name='Poison'/><TimedStatusBehaviour name='Cold'/>";

    /// <summary>The attacker is switched off for a moment, like Joey in the pouch.</summary>
    [Fact]
    public void Shots_bring_the_statuses_of_the_moment_in_which_they_were_made()
    {
        using var world = new StatusWorld(Statuses);
        var shots = world.Match.Server.Run(() =>
        {
            var provider = world.Other.GetComponent<StatusShootProvider>()!;
            Assert.Empty(provider.GetStatusShootArray());
            var poison = Add(provider, "Poison", VisualEffectWeapon.Poison);
            Add(provider, "Cold", VisualEffectWeapon.None);
            // Even without a delay, the removal does not take effect within this call: the weapon
            // still shows Poison, and the shots taken below still contain it. Cold has the effect
            // None, which is not listed.
            provider.RemoveStatusToShoot(poison, delayInSeconds: 0);
            Assert.Equal([VisualEffectWeapon.Poison], provider.GetStatusEffectsOnWeapon());
            provider.SceneObject.SetActive(false);
            return provider.GetStatusShootArray();
        });
        // The provider's object is off during these ticks, yet the removal must not get lost: once
        // it is on again, only Cold is left. The array taken earlier keeps both statuses.
        world.Match.Ticks(2);
        world.Match.Server.Run(() => world.Other.SceneObject.SetActive(true));
        Assert.Equal("Cold", world.Match.Server.Run(() => Assert.Single(world.Other.GetComponent<StatusShootProvider>()!.GetStatusShootArray()).ShootStatusBehaviour!.Name));

        world.Match.Server.Run(() => world.Carrier.OnReceiveHit(new HitData { StatusShootArray = shots }));
        Assert.True(world.Has("Poison") && world.Has("Cold"));
        // Entries that were never filled in must pass through a hit without an exception.
        world.Match.Server.Run(() => world.Carrier.OnReceiveHit(new HitData { StatusShootArray = new StatusShootData[2] }));

        // The returned number is the handle that RemoveStatusToShoot takes.
        int Add(StatusShootProvider provider, string status, VisualEffectWeapon effect) =>
            provider.AddStatusToShoot(world.Asset<StatusBehaviour>(status), 9, world.Other.NetId, parameters: null, EffectType.None, effect);
    }

    [Theory]
    [InlineData(SkillCategory.Bow, true)]
    [InlineData(SkillCategory.Bomb, true)]
    [InlineData(SkillCategory.Gun, false)]
    public void Hits_with_certain_skills_bring_a_status(SkillCategory category, bool comes)
    {
        using var world = new StatusWorld(Statuses);
        world.Match.Server.Run(() =>
        {
            var attacker = world.Other.GetComponent<ProjectileStatusController>()!;
            var status = new ProjectileStatusParameters(
                world.Asset<StatusBehaviour>("Cold"), Duration: 9, world.Other.NetId, Attributes: null, EffectType.None, new HashSet<SkillCategory> { SkillCategory.Bow, SkillCategory.Bomb });
            attacker.AddStatus(status);
            Hit();
            Assert.Equal(comes, world.Has("Cold"));

            attacker.RemoveStatus(status);
            // Removing through the carrier works at once, so no tick is needed before the next
            // hit. In the Gun row there is nothing to remove, which must be accepted too.
            world.Remove("Cold");
            Hit();
            Assert.False(world.Has("Cold"));
        });

        void Hit() => world.Carrier.GetComponent<ProjectileStatusController>()!.OnReceiveHit(new HitData { AttackerId = world.Other.NetId, SkillCategory = category });
    }
}
