/*
 * Checks maps that find entries by their id, both filled in code and loaded from an asset file.
 * CreateMap replaces the entries that the map lists, and GetById looks one up. The nested types
 * are the samples: fruits with text ids, and dishes with number ids that also come from XML
 * through MenuAsset.
 */
using Game.Platform.Events;
using Game.Platform.TypeIds;

namespace Game.Platform.Tests.TypeIds;

public sealed partial class TypeIdMapTests : RuntimeTest
{
    [Fact]
    public void New_entries_are_known_even_when_their_number_is_the_same()
    {
        var map = new TypeIdMap<string, Fruit>();
        map.CreateMap([new Fruit("Apple", "a"), new Fruit("Pear", "p")]);
        // Two entries again, so comparing counts would not reveal that the lookup is out of date.
        map.CreateMap([new Fruit("Cherry", "c"), new Fruit("Plum", "p")]);
        Assert.Equal("Cherry", map.GetById("c").Name);
        Assert.Equal("Plum", map.GetById("p").Name);
        // An id from the earlier entries can still be looked up, although the map no longer lists
        // it, as the last check shows.
        Assert.Equal("Apple", map.GetById("a").Name);
        Assert.Equal(["c", "p"], map.Select(fruit => fruit.Id));
    }

    [Fact]
    public void Unknown_ids_fail_or_give_the_default()
    {
        var map = new TypeIdMap<int, Dish>();
        map.CreateMap([new Dish("Soup", 1), new Dish("Stew", 1)]);
        // Both dishes have the id 1, and the later one wins.
        Assert.Equal("Stew", map.GetById(1).ToString());
        Assert.Equal("Invalid typeId 7", Assert.Throws<ArgumentException>(() => map.GetById(7)).Message);
        // The second argument is returned as it is for an unknown id, where the call without it
        // throws.
        Assert.Same(map.GetById(1), map.GetById(7, map.GetById(1)));
    }

    [Fact]
    public void Entries_are_known_once_their_asset_is_loaded()
    {
        var folder = Directory.CreateTempSubdirectory("entries");
        File.WriteAllText(Path.Combine(folder.FullName, "Menu.xml"), """
            <MenuAsset dishOfTheDay.id="2"><data><types><item id="1" name="Soup"/><item id="2" name="Stew"/></types></data></MenuAsset>
            """);
        // The loader has to know the types of this assembly before it meets a MenuAsset element.
        ContentTypes.Include(typeof(MenuAsset).Assembly);
        var menu = Runtime.Get<AssetDatabase>().Open(folder.FullName).Load<MenuAsset>("Menu")!;
        // The file is gone before the entries are looked up, so they must have been read in full
        // by Load.
        folder.Delete(recursive: true);
        Assert.Empty(Logged);
        Assert.Equal("Stew", menu.Data.GetById(menu.DishOfTheDay.Id).Name);
        // A copy carries both its reference and its own usable map; the reference prints as its
        // id.
        Assert.Equal(("2", "Soup"), (menu.Copy().DishOfTheDay.ToString(), menu.Copy().Data.GetById(1).Name));
    }

    public sealed partial class Fruit(string name, string id) : TypeId<string>(name, id);

    public sealed partial class Dish(string name, int id) : TypeId<int>(name, id)
    {
        public Dish() : this("", 0)
        {
        }
    }

    public sealed partial class Menu : TypeIdMap<int, Dish>;

    [TypeIdMapProvider]
    public sealed partial class MenuAsset : DataAssetWrapper<Menu>
    {
        /// <summary>
        /// Filled from the attribute dishOfTheDay.id. It holds the id 2, and the test finds the
        /// dish itself through Data.
        /// </summary>
        [Field] public TypeIdRef<int, Dish> DishOfTheDay { get; private set; } = new();
    }
}
