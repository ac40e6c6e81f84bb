/*
 * Fills a menu screen with sample animals. The selected tab decides which slice of the configured
 * characters Animals returns, and their trophies, locks, news and selection follow from the
 * position in that slice alone.
 */
using Engine;
using Engine.Ui;
using Game.Match.Animals;
using Game.Screens.Navigation;
using Game.Screens.Tabs;

namespace Thicket.Samples;

/// <summary>All animals on two pages, some of them not the player's yet.</summary>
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
    /// The second page skips 14 characters, but place starts at 0 again. Place 13, for example,
    /// gets 1781 trophies, is locked (13 % 7 is 6) and has 13 news (13 % 5 is 3).
    /// </summary>
    [Bind]
    public IReadOnlyList<ShownAnimal> Animals =>
    [
        .. Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData.Skip((int)Pages.Selected * PageSize).Take(PageSize)
            .Select(static (animal, place) => new ShownAnimal(animal, place * 137, place % 7 == 6, place % 5 == 3 ? place : 0, place == 2)),
        new ShownAnimal(null, 0, false, 0, false) { IsAll = true },
        new ShownAnimal(null, -1, false, 0, false),
    ];

    /// <summary>
    /// Character is null in the two entries that close each page; IsAll tells the first of them
    /// from the second, which has -1 trophies.
    /// </summary>
    internal sealed record ShownAnimal(CharacterObject? Character, int Trophies, bool IsLocked, int News, bool IsSelected)
    {
        public bool IsAll { get; init; }
    }
}
