/*
 * Rolls the weapons an arena starts with and checks what comes out, by number, place, category and
 * rarity. Two tests build a small one-region arena through Roll, so that the region's attributes
 * are the only input. The other two roll the droppable points of the real rulesets, where just the
 * content decides. All rolling happens inside the server's Run, because the asset database is
 * looked up through Runtime.Current.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Tests.Drops;

public sealed class InitialDropTests
{
    [Fact]
    public void A_region_deals_out_what_must_come_and_every_kind_its_share()
    {
        using var world = new MatchWorld(clients: 0);
        world.Server.Run(() =>
        {
            var drops = Roll("amountOfDrops='8' weaponsForceQuantity='Bow: 2' raritiesForceQuantity='Legendary: 3'", places: 12);
            Assert.Equal(8, drops.Count);
            Assert.Equal(8, drops.Select(static drop => drop.Position).Distinct().Count());
            // The forced entries come first in the list. Drops 1 and 2 are the bows, and the three
            // forced legendaries reach one drop further, so drop 3 is legendary with a category of
            // its own choice.
            Assert.Equal([SkillCategory.Bow, SkillCategory.Bow], drops.Take(2).Select(static drop => drop.Category));
            Assert.All(drops.Take(3), static drop => Assert.Equal(SkillRarity.Legendary, drop.Rarity));
            // Six drops remain after the forced bows, and these four kinds must be among them,
            // bows included.
            Assert.Superset(
                new HashSet<SkillCategory> { SkillCategory.Bomb, SkillCategory.Bow, SkillCategory.Spear, SkillCategory.Gun },
                drops.Skip(2).Select(static drop => drop.Category).ToHashSet());
        });
    }

    [Fact]
    public void Too_few_places_are_reported_and_filled()
    {
        using var world = new MatchWorld(clients: 0);
        world.ExpectsErrors = true;
        Assert.Equal(7, world.Server.Run(() => Roll("amountOfDrops='10'", places: 7).Count));
        Assert.Equal("Marsh - Quantity of positions is less than amount of drops", Assert.Single(world.Errors).Text);
    }

    [Fact]
    public void Arenas_deal_out_what_there_is_and_the_island_has_medkits()
    {
        using var world = new MatchWorld(clients: 0);
        world.Server.Run(() =>
        {
            var (assets, skills) = (Runtime.Current.Get<AssetDatabase>(), GameCore.Config.SkillsConfig);
            // Rulesets can share one set of points or have none, so each set is rolled once.
            foreach (var points in assets.Load<RulesetsData>("RulesetsData")!.Rulesets.Select(static ruleset => ruleset.DroppablePoints).Where(static points => points.Exists()).Distinct())
            {
                var drops = points!.Instantiate().GetComponent<InitialWeaponDropsController>()!.Roll();
                // A drawn pair of category and rarity must lead to a profile, or nothing could be
                // laid out for it.
                Assert.All(drops, drop => Assert.NotNull(skills.GetFirstSubCategorySkillObject(drop.Category).GetSkillProfile(drop.Rarity)));
                Assert.Equal(points.Name == "Island.DroppablePoints", drops.Exists(static drop => drop.Category == SkillCategory.MedKit));
            }
        });
    }

    [Fact]
    public void The_island_has_the_weapons_of_every_animal()
    {
        using var world = new MatchWorld(clients: 0);
        world.Server.Run(static () =>
        {
            var assets = Runtime.Current.Get<AssetDatabase>();
            var drops = assets.Load<SceneObject>("Island.DroppablePoints")!.Instantiate().GetComponent<InitialWeaponDropsController>()!.Roll();
            var wanted = assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharacterObjects.SelectMany(static animal => animal.GetWeapons()).Select(static weapon => weapon.Category).Distinct();
            Assert.Empty(wanted.Except(drops.Select(static drop => drop.Category)));
        });
    }

    private static List<InitialWeaponDrop> Roll(string region, int places)
    {
        var folder = Directory.CreateTempSubdirectory("drops").FullName;
        // The places get x = 0, 1, 2 and so on, so no two coincide and a place used twice would
        // show.
        var points = string.Concat(Enumerable.Range(0, places).Select(static x => $"<Object position='{x} 0 0'/>"));
        File.WriteAllText(
            Path.Combine(folder, "Points.xml"),
            $"<Template><InitialWeaponDropsController/><Object name='Marsh'><InitialWeaponDropsRegion {region}/>{points}</Object></Template>");
        var template = Runtime.Current.Get<AssetDatabase>().Open(folder, "Drops").Load<SceneObject>("Points")!;
        // The template is loaded by now, so instantiating it no longer needs the folder.
        Directory.Delete(folder, recursive: true);
        return template.Instantiate(Vector3.Zero, Quaternion.Identity).GetComponent<InitialWeaponDropsController>()!.Roll();
    }
}
