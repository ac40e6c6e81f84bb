/*
 * Shows three tabs, and the selected one decides which animal appears and whether the clan part is
 * shown.
 */
using Engine.Ui;
using Game.Match.Animals;
using Game.Platform.Clock;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Thicket.Views;

/// <summary>A screen with tabs, an animal, a clock and an explanation.</summary>
[Screen]
internal sealed partial class SampleTabsController : MenuController<SampleTabsView>
{
    [Dependency] private partial AssetDatabase Assets { get; }

    internal enum Page
    {
        Animals,
        Clan,
        Friends,
    }

    [Bind] public TabBar<Page> Tabs { get; } = new(new(Page.Animals, "character", "paw"), new(Page.Clan, "clan", "clan") { News = 3 }, new(Page.Friends, "friends", "friends") { News = 1 });
    /// <summary>
    /// Fixed when the controller is made: 2 days, 3 hours and 5 seconds ahead.
    /// </summary>
    [Bind] public DateTime Ends { get; } = AppDateTime.UtcNow + new TimeSpan(2, 3, 0, 5);
    /// <summary>
    /// Follows the selected tab on each read; Friends, like any page added later, gets the rhino.
    /// </summary>
    [Bind] public CharacterObject? Animal => Assets.Load<CharacterObject>(Tabs.Selected switch { Page.Animals => "FoxCharacter", Page.Clan => "PenguinCharacter", _ => "RhinoCharacter" });
    [Bind] public bool ShowsClan => Tabs.Selected == Page.Clan;
}
