/*
 * Holds an animal's numbers to the configuration they come from: the bars for health, damage and
 * speed, the steps of a speed upgrade and the effect of points spent on a weapon. The first two
 * tests go through all configured animals, so a changed config entry can fail them without any
 * change in code. The sample account is furnished anew before each test.
 */
using Game.Match.Animals;
using Game.Match.Skills;
using Game.Screens.Characters;

namespace Game.Screens.Tests.Characters;

public sealed class CharacterNumbersTests : ScreenTest
{
    public CharacterNumbersTests() => CharacterSamples.Furnish(Account);

    [Fact]
    public void The_longest_bars_are_those_of_the_best_animals()
    {
        var animals = Runtime.Get<AssetDatabase>().Load<CharactersConfigObject>("CharactersConfigData")!.CharacterObjects.Select(static animal => new ShownCharacter(animal.Key)).ToArray();
        Assert.Equal(44, animals.Length);
        foreach (var stat in (Func<ShownCharacter, CharacterStat>[])[static animal => animal.Health!, static animal => animal.Damage!, static animal => animal.Speed!])
        {
            // The best animal has to fill at least 93 percent of the bar, and none may pass its
            // end, so the scale must follow the strongest values.
            Assert.InRange(animals.Max(animal => stat(animal).MaxLength), 0.93f, 1);
            Assert.All(animals, animal => Assert.InRange(stat(animal).Length, 0.05f, stat(animal).MaxLength));
        }

        Assert.All(animals, static animal => Assert.Equal(animal.Health!.Text, animal.Health.Lines.Single().Value));
    }

    [Fact]
    public void Each_upgrade_of_the_speed_shows_on_the_card()
    {
        var upgrades = Account.Config.CharacterUpgradeConfig;
        Assert.All(Runtime.Get<AssetDatabase>().Load<CharactersConfigObject>("CharactersConfigData")!.CharacterObjects, animal =>
        {
            int[][] speeds = [.. Enumerable.Range(0, upgrades.MaxGroundSpeed + 1).Select(step => animal.GetSpeedModifiers(step, step, upgrades).Select(static speed => speed.Value).ToArray())];
            // Pairs each step with the next; both parts of the speed must rise strictly, or an
            // upgrade would show no change.
            Assert.All(speeds.Zip(speeds[1..]), step => Assert.True(step.First[0] < step.Second[0] && step.First[1] < step.Second[1], $"{animal.Key}: {string.Join(' ', speeds.Select(static speed => $"{speed[0]}+{speed[1]}"))}"));
        });
    }

    [Fact]
    public void Points_spent_on_a_weapon_change_what_it_does()
    {
        var weapon = new ShownCharacter("cat").Weapons[0];
        var (attribute, factor) = ("cooldown", weapon.Upgrades.GetAttribute(weapon.Upgrade.WeaponId, "cooldown")!.Progression[1]);
        var before = weapon.Behaviour.GetCooldownInSecondsFromRarity(SkillRarity.Legendary);
        Assert.Equal(before, weapon.Apply(attribute, before));

        weapon.Upgrade.Skills[attribute] = 2;
        // A factor of 1.2 would leave 0.8 of the cooldown: what the factor has above 1 comes off.
        Assert.Equal(before * (2 - factor), weapon.Apply(attribute, before), 0.001f);
        weapon.Upgrade.Damage = 3;
        Assert.Contains(weapon.Describe(SkillRarity.Unique), line => line.Value == $"{CharacterObject.GetDamageForWeapon(3, weapon.Behaviour)}");
    }
}
