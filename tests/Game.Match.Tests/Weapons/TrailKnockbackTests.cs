using System.Numerics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Health;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

/// <summary>Has a spear that pushes aside whom it passes.</summary>
public sealed partial class Gust : Behaviour, ISkillTrailKnockback
{
    public int KnockbackStrength => 8;

    public bool IsActive(SkillCategory skillCategory) => skillCategory == SkillCategory.Spear;
}

public sealed class TrailKnockbackTests
{
    [Theory]
    [InlineData(SkillCategory.Spear, true)]
    [InlineData(SkillCategory.Bow, false)]
    public void A_spear_pushes_aside_whom_it_passes_to_the_side_where_he_stands(SkillCategory category, bool pushes)
    {
        using var world = new HealthWorld(clients: 1, more: """<Template name="Windy" template="@Hero"><Gust/></Template>""");
        world.Match.Register("ProjectileController");
        var thrower = world.Spawn("Windy");
        var (left, right) = (world.SpawnCharacter(new Vector3(-2, 0, 6)), world.SpawnCharacter(new Vector3(2, 0, 6)));
        world.Team(1, thrower);
        world.Server.Run(() =>
        {
            var shot = GameCore.Instance!.SceneObjectFactory.Instantiate<ProjectileController>(Vector3.Zero, Quaternion.Identity);
            shot.SetupProjectile(new ProjectileProperties(
                thrower.NetId, 1, GameCore.Tick, 10, 0.3f, 20, 12, 0, Vector2.UnitY, default, category, SkillSubCategory.None, false, [], [], SkillRarity.Common, -1));
            ServerSpawnController.SpawnObject(shot.SceneObject);
        });
        world.Match.Ticks(20);
        Assert.Equal(pushes, XOf(left) < -2.2f);
        Assert.Equal(pushes, XOf(right) > 2.2f);
        Assert.Equal(100, thrower.CurrentHealth);
        Assert.Empty(world.Match.Errors);

        float XOf(HealthController player) => world.Server.Run(() => player.Transform.Position.X);
    }
}
