/*
 * Tests an item that adds knockback to spears, here the Gust component. One test follows a thrown
 * spear from the player's input to the properties of the spear on the server, which must hold the
 * bonus. The other spawns a projectile between two characters and looks at which way they move,
 * with a bow as the counterexample.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Health;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

/// <summary>An item whose spear pushes aside the players that it passes.</summary>
public sealed partial class Gust : Behaviour, ISkillTrailKnockback
{
    /// <summary>
    /// The first test below expects exactly this amount on top of the usual knockback, so the two
    /// numbers have to change together.
    /// </summary>
    public int KnockbackStrength => 8;

    public bool IsActive(SkillCategory skillCategory) => skillCategory == SkillCategory.Spear;
}

public sealed class TrailKnockbackTests
{
    [Fact]
    public void A_spear_that_is_thrown_high_comes_down_the_harder()
    {
        using var match = new SpecialMatch("Flamingo");
        match.World.Register("FocusThrowController");
        var inventory = match.Animal.GetComponent<GameInventoryController>()!;
        var slot = inventory.GetSlotsWithCategory(SkillCategory.Spear)[0];
        var usual = match.World.Server.Run(() =>
        {
            match.Animal.AddComponent<Gust>();
            Assert.True(inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Spear).GetSkillProfile(SkillRarity.Rare)!, out _));
            // Read while Gust is already attached: the skill's own data must stay without the
            // bonus, which is added only when the spear is thrown.
            return inventory.GetSkillInSlot(slot)!.SkillData.Get<byte>(NetworkDataType.Knockback);
        });
        match.World.Ticks(10);
        // The input starts at the player's side and is sent on, so the server has to work out the
        // bonus by itself.
        Assert.True(match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInputController>()!.AddInput(
            new ShootGameInput(slot, match.Player.Tick, 0, Vector2.UnitX), sendToServer: true, serverValidation: false)));
        // Long enough for the input to reach the server, and short enough that the spear still
        // exists when it is looked up.
        match.World.Ticks(5);
        var spear = Assert.Single(match.World.Server.Run(static () => Runtime.Current.Scenes.FindAll<FocusThrowController>()));
        Assert.Equal(usual + 8, spear.Properties.Knockback);
    }

    [Theory]
    [InlineData(SkillCategory.Spear, true)]
    [InlineData(SkillCategory.Bow, false)]
    public void A_spear_pushes_aside_whom_it_passes_to_the_side_where_he_stands(SkillCategory category, bool pushes)
    {
        using var world = new HealthWorld(clients: 1, more: """<Template name="Windy" template="@Hero"><Gust/></Template>""");
        world.Match.Register("ProjectileController");
        var thrower = world.Spawn("Windy");
        // The shot flies along Z at x = 0, so it passes between the two at a distance of 2 units
        // without striking either.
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
        // Each has to move more than 0.2 units outwards, from -2 to below -2.2 or from 2 to above
        // 2.2. For the bow, both comparisons must be false.
        Assert.Equal(pushes, XOf(left) < -2.2f);
        Assert.Equal(pushes, XOf(right) > 2.2f);
        // The thrower stands at the start of the shot and must not be hurt by it.
        Assert.Equal(100, thrower.CurrentHealth);

        float XOf(HealthController player) => world.Server.Run(() => player.Transform.Position.X);
    }
}
