/*
 * Turns the animals of a config asset into entries and shows them in pages of 14, with two fixed
 * entries at the end of both pages. Choose marks one entry and clears the mark on the rest,
 * whichever page they are on.
 */
using Engine;
using Engine.Ui;
using Game.Match.Animals;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Thicket.Views;

/// <summary>Animals on two pages, including some that the player does not own.</summary>
[Screen]
internal sealed partial class SampleAnimalsController : MenuController<SampleAnimalsView>
{
    private const int PageSize = 14;

    [Dependency] private partial AssetDatabase Assets { get; }

    internal enum Page
    {
        First,
        Second,
    }

    [Bind] public TabBar<Page> Pages { get; } = new(new(Page.First, "character", "paw"), new(Page.Second, "friends", "friends"));

    /// <summary>
    /// The page's enum value is the offset: First skips 0 and Second skips 14, so animals from
    /// place 28 on do not appear.
    /// </summary>
    [Bind] public IReadOnlyList<ShownAnimal> Animals => [.. All.Skip((int)Pages.Selected * PageSize).Take(PageSize), .. _others];

    private readonly ShownAnimal[] _others = [new(null, 0, IsLocked: false, 0) { IsAll = true }, new(null, -1, IsLocked: false, 0)];

    /// <summary>
    /// Built once and kept, because the selection lives on these instances. Place 6 is locked, and
    /// place 8 gets 1096 trophies and 8 news.
    /// </summary>
    private ShownAnimal[] All => field ??=
    [
        .. Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData
            .Select(static (animal, place) => new ShownAnimal(animal, place * 137, place % 7 == 6, place % 5 == 3 ? place : 0)),
    ];

    [Handler]
    private void Choose(ShownAnimal chosen)
    {
        // Without a character, only the entry with IsAll can be chosen.
        if (chosen.IsLocked || (!chosen.Character.Exists() && !chosen.IsAll))
            return;

        foreach (var animal in All.Concat(_others))
            animal.IsSelected = ReferenceEquals(animal, chosen);
    }

    [Sample] private static Action<SampleAnimalsController> Open() => static animals => animals.Choose(animals.Animals[2]);

    internal sealed partial record ShownAnimal(CharacterObject? Character, int Trophies, bool IsLocked, int News)
    {
        public bool IsAll { get; init; }
        [Bind] public partial bool IsSelected { get; set; }
    }
}
