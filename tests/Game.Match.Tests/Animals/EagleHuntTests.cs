/*
 * Checks that a foe whom the eagle keeps in view becomes its prey, and what ends that. The test
 * first waits for the hunt to begin, then compares sight and damage between the prey and another
 * foe, then applies one of the endings. Finally it looks on each side for the KillTargetController
 * that marks the prey.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class EagleHuntTests
{
    [Theory]
    [InlineData("")]
    [InlineData("flight")]
    [InlineData("end of the prey")]
    [InlineData("death")]
    public void Whom_it_keeps_in_view_becomes_its_prey(string end)
    {
        using var match = new SpecialMatch("Eagle", foes: [new Vector3(6, 0, 0), new Vector3(-6, 0, 0)]);
        // Facing +X puts the first foe in view and leaves the second at its back. The 45 ticks
        // that follow give the eagle time to choose its prey.
        match.OnServer(() => match.Animal.Transform.Forward = Vector3.UnitX);
        match.World.Ticks(45);
        match.OnServer(() =>
        {
            var (prey, eagle) = (match.Foes[0].GetComponent<VisibilityController>()!, match.Of<VisibilityController>());
            prey.InjectConfiguration(Runtime.Current.Get<AssetDatabase>().Load<VisibilityConfig>("HidingInBush")!);
            Assert.Equal(VisibilityStatus.Visible, prey.IsVisibleBy(eagle));
            // The other foe must not see the hidden prey, which shows that the bush works and that
            // only the eagle looks through it.
            Assert.Equal(VisibilityStatus.Invisible, prey.IsVisibleBy(match.Foes[1].GetComponent<VisibilityController>()));
            // Both foes take the same hit, so the quotient is the bonus against the prey: 1150 to
            // 1000 gives 1.15. The cast avoids an integer division, which would give 1.
            Assert.Equal(1.15f, Hit(match, match.Foes[0]) / (float)Hit(match, match.Foes[1]), 0.01f);
        });

        if (end == "flight")
            match.OnServer(() => match.Foes[0].GetComponent<MovementController>()!.SyncWarp(new Vector3(20, 0, 0)));
        else if (end == "end of the prey")
            match.OnServer(() => match.Foes[0].TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageRedZone, true, false));
        else
            match.Suffer(end);

        match.World.Ticks(10);
        // After 10 ticks a mark may still exist if it is flagged as removed. After 65 more the
        // object itself must be gone too.
        Assert.All(match.World.Sides, side => Assert.Equal(end.Length == 0, side.Run(static () => Runtime.Current.Scenes.FindAll<KillTargetController>().Any(static mark => !mark.IsRemoved))));
        match.World.Ticks(65);
        Assert.All(match.World.Sides, side => Assert.Equal(end.Length == 0, side.Run(static () => Runtime.Current.Scenes.FindAll<KillTargetController>().Length > 0)));
    }

    /// <summary>
    /// Returns the health really lost, not the damage sent, so that bonuses show in the result.
    /// </summary>
    private static int Hit(SpecialMatch match, HealthController foe)
    {
        var before = foe.CurrentHealth;
        foe.OnReceiveHit(new HitData(match.Animal.NetId, -1, 1000, 0, Vector3.UnitX, default, 0, SkillCategory.Gun, default, false, []));
        return before - foe.CurrentHealth;
    }
}
