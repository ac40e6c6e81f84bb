/*
 * Checks the numbers that a character card derives from a controller: damage, range, durability,
 * agility and speed. The constructor writes a small asset file, loads the Brute controller from it
 * and creates the skill configuration; xUnit repeats that for each test case. The tests wrap the
 * controller in a CharacterObject or a CharacterObjectBackup and compare the values of the
 * returned lines, whose order matters.
 */
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Skills;
using Game.Testing;
using Protos;

namespace Game.Match.Tests.Animals;

public sealed class CharacterCardTests : RuntimeTest
{
    private readonly SceneObject _controller;
    private readonly GameSkillsConfig _skills;

    public CharacterCardTests()
    {
        var folder = Directory.CreateTempSubdirectory("card").FullName;
        // The gun fires for 2 seconds with one shot in 125 milliseconds, which makes the 16 shots
        // that the older card counts.
        File.WriteAllText(Path.Combine(folder, "Brute.set.xml"), """
            <Assets>
              <Template name="Brute">
                <HealthController maxHealth="1000"/>
                <MovementController _speed="4.25" _lakeSpeed="4.35"/>
                <GameInventoryController firstWeaponBehaviour="@BruteBow" secondWeaponBehaviour="@BruteGun" thirdWeaponBehaviour="@BruteBomb"/>
              </Template>
              <ThrowSkillBehaviour name="BruteBow" category="Bow" damage="100" range="7.9"/>
              <MachineGunSkillBehaviour name="BruteGun" category="MachineGun" damage="10" durationInSeconds="2" bulletsPerMillisecond="125"/>
              <BombSkillBehaviour name="BruteBomb" category="Bomb" damage="200" range="Infinity"/>
            </Assets>
            """);
        // The XML elements are named after types of this assembly, so it is included before the
        // folder is opened.
        ContentTypes.Include(typeof(CharacterObject).Assembly);
        var content = Runtime.Current.Get<AssetDatabase>().Open(folder);
        Assert.Empty(content.Check());
        _controller = content.Load<SceneObject>("Brute")!;
        Directory.Delete(folder, recursive: true);
        _skills = new GameSkillsConfig(new MatchBundle());
    }

    [Theory]
    [InlineData(100, 1, 115)]
    [InlineData(100, 2, 132)] // 132.25 before it is rounded
    [InlineData(10, 0, 10)]
    public void Damage_grows_with_each_level(int damage, int level, int shown) =>
        Assert.Equal(shown, CharacterObject.ConvertValue(damage, 0.15f, level));

    [Theory]
    [InlineData(0, 266.00194f)]
    [InlineData(15, 813.7059f)]
    public void Bars_grow_evenly(int level, float length) => Assert.Equal(length, CharacterObject.LinearDamage(level, 100), 0.001f);

    [Fact]
    public void The_card_shows_what_the_controller_can_do()
    {
        var character = new CharacterObject
        {
            ControllerTemplate = _controller,
            BonusDamage = [new() { Name = "nothing" }, new() { Name = "claws", Value = 3 }],
            BonusDurability = [new() { Name = "shell", Value = 5 }],
        };
        var upgrades = new MetagameCharacterUpgradeConfig();
        upgrades.UpdateConfig(new ConfigCharUpgrade { GroundSpeedProgression = { 1.2f }, WaterSpeedProgression = { 2 } });

        // The levels belong to bow, gun and bomb in turn. One level adds 12 percent: 10 * 1.12 =
        // 11.2 gives 11, and 200 * 1.12 * 1.12 = 250.88 gives 251.
        Assert.Equal([100, 11, 251], Values(character.GetDamageModifiers(0, 1, 2, _skills)));
        // One level serves all three weapons here, and the bonuses follow them. The bonus without
        // a value is left out.
        Assert.Equal([112, 11, 224, 3], Values(character.OldGetDamageModifiers(1, _skills)));
        // The bow's 7.9 becomes 70, the gun without a range attribute gets 100 and the bomb's
        // infinite range 0.
        Assert.Equal([70, 100, 0], Values(character.GetRangeModifiers(_skills)));
        Assert.Equal([1120, 5], Values(character.GetDurabilityModifiers(1, _skills)));
        Assert.Equal([42, 44], Values(character.GetAgilityModifiers())); // halves are rounded to the even number
        // 4.25 * 1.2 * 10 = 51 on the ground, and 4.35 * 2 * 10 = 87 in the water.
        Assert.Equal([51, 87], Values(character.GetSpeedModifiers(1, 1, upgrades)));
        Assert.Equal(266.00194f, character.GetLinearHealthStats(0, 10), 0.001f);
    }

    [Fact]
    public void Older_cards_begin_with_level_one()
    {
        ILegacyCharacter character = new CharacterObjectBackup { ControllerTemplate = _controller, BonusAgility = [new() { Name = "boots", Value = 2 }] };

        Assert.Equal([100, 80, 200], Values(character.GetDamageModifiers(1, _skills))); // 16 shots of 10, half of them counted
        // Level 2 is one step above the first, and a step adds 15 percent here: 1000 * 1.15 =
        // 1150.
        Assert.Equal([1150], Values(character.GetDurabilityModifiers(2)));
        Assert.Equal([42, 2], Values(character.GetAgilityModifiers()));
    }

    private static IEnumerable<int> Values(List<CharacterModifier> lines) => lines.Select(static line => line.Value);
}
