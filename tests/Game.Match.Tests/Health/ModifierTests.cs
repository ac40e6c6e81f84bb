/*
 * Checks how damage is changed on its way to a character's health. The first test sends whole hits
 * to the IHit components of a target and measures the health lost. The others call amplifiers and
 * reducers directly with round numbers, so that each factor can be read from the result.
 */
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Skills;

namespace Game.Match.Tests.Health;

public sealed class ModifierTests
{
    /// <summary>
    /// The template for all hits here. Tests copy it using "with" where they need other values.
    /// </summary>
    private static readonly HitData Shot = new() { HitId = 7, Damage = 40, SkillCategory = SkillCategory.Gun };

    /// <summary>Each pellet of a shot does less damage than the one before. Amplifiers of the attacker and of the target reduce it further.</summary>
    [Theory]
    [InlineData(SkillCategory.Gun, 7, false, new[] { 36, 8, 4 })]
    [InlineData(SkillCategory.Gun, 7, true, new[] { 33, 2, 1 })]
    [InlineData(SkillCategory.Spear, 7, true, new[] { 40, 0, 0 })]
    [InlineData(SkillCategory.Spear, -1, true, new[] { 40, 40, 40 })]
    [InlineData(SkillCategory.Spartan, 7, true, new[] { 40, 40, 40 })]
    public void One_attack_hurts_once_and_pellets_less_and_less(SkillCategory category, int hitId, bool bothAmplify, int[] damages)
    {
        // The expected numbers are the losses of three hits in a row with the same HitId. Gun hits
        // shrink from 36 to 8 to 4. A Spear hit counts once and then does 0, unless its HitId is
        // -1, and Spartan hits count in full each time. The amplifiers leave those two categories
        // at 40.
        using var world = new HealthWorld();
        var (attacker, target) = (world.Spawn(), world.Spawn());
        world.Server.Run(() =>
        {
            // Three full hits take 120 points, which must not kill the target, or the last
            // difference would be too small.
            target.ForceSetMaxHealth(1000);
            attacker.SceneObject.AddComponent<PlayerDamageAmplifier>();
            if (bothAmplify)
                target.SceneObject.AddComponent<PlayerDamageAmplifier>();

            foreach (var damage in damages)
            {
                var before = target.CurrentHealth;
                // One hit goes to each IHit component of the target, and the expected damage is
                // what they take together.
                foreach (var part in target.GetComponents<IHit>())
                    part.OnReceiveHit(Shot with { AttackerId = attacker.NetId, SkillCategory = category, HitId = hitId });

                Assert.Equal(damage, before - target.CurrentHealth);
            }
        });
    }

    [Fact]
    public void Bonuses_add_up_or_only_the_largest_counts()
    {
        using var world = new HealthWorld();
        var (owner, other) = (world.Spawn(), world.Spawn());
        // The bonuses end relative to this one tick, so it is read before any time passes.
        var tick = world.Server.Tick;
        var scheduler = new PlayerDamageAmplifierScheduler(owner.SceneObject);
        scheduler.DamageBonuses.AddRange(
        [
            new(0.5f, tick),
            new(0.3f, tick, PlayerDamageAmplifyOrigin.Howl, Type: TemporaryDamageAmplifyType.ParallelMax),
            new(0.2f, tick + 1, PlayerDamageAmplifyOrigin.Howl, Type: TemporaryDamageAmplifyType.ParallelMax),
            new(1, tick, AmplifyDamageReceived: true),
        ]);
        // For the other target, 0.5 gives a factor of 1.5 and the larger Howl bonus one of 1.3, so
        // 100 becomes 195; the 0.2 is ignored next to the 0.3. For the owner as target, only the
        // bonus on received damage counts: 100 * 2 = 200.
        Assert.Equal((195, 200), (Amplify(other), Amplify(owner)));
        world.Match.Ticks(1);
        // A bonus still counts in its last tick. One tick later just the 0.2 is left, which gives
        // 120, and the owner takes 100 again.
        Assert.Equal((120, 100), (Amplify(other), Amplify(owner)));

        int Amplify(HealthController target) => world.Server.Run(() => Amplified(scheduler, 100, target));
    }

    [Fact]
    public void Amplifiers_and_reducers_count_for_what_they_were_set_up_for()
    {
        using var world = new HealthWorld();
        var (owner, other) = (world.Spawn(), world.Spawn());
        world.Server.Run(() =>
        {
            var amplifier = owner.SceneObject.AddComponent<DamageAmplifierController>();
            amplifier.Setup(0.25f, onlyMyself: true, cmp: null);
            // 10 * 1.25 = 12.5 is rounded up to 13.
            Assert.Equal((13, 10), (Amplified(amplifier, 10, owner), Amplified(amplifier, 10, other)));
            // The condition is false for Shot, so the damage stays at 10 even for the owner.
            amplifier.Setup(0.25f, onlyMyself: false, (_, hit) => hit.HitId != Shot.HitId);
            Assert.Equal(10, Amplified(amplifier, 10, owner));

            var reducer = owner.SceneObject.AddComponent<DamageReducerController>();
            // The origin given here is the exception: damage from a bow falls from 10 to 7.5,
            // rounded to 8, while damage from a trap stays at 10.
            reducer.Setup(0.25f, ChangeHealthOrigin.DamageTrap);
            Assert.Equal((8, 10), (reducer.ReduceDamage(10, ChangeHealthOrigin.DamageBow), reducer.ReduceDamage(10, ChangeHealthOrigin.DamageTrap)));

            owner.GetComponent<DamageController>()!.ActiveDamageImmunity();
            // Immunity is stronger than bypassInvincibility: the damage is still refused.
            Assert.False(owner.TakeDamage(50, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        });
    }

    private static int Amplified(IDamageAmplifier amplifier, int damage, HealthController target)
    {
        // AmplifyDamage takes the hit by reference, and a readonly field cannot be passed that
        // way, so a local variable is needed.
        var hit = Shot;
        return amplifier.AmplifyDamage(damage, target.SceneObject, ref hit);
    }
}
