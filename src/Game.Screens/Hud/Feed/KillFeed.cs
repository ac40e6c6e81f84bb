/*
 * Passes each reported death through the factory, which finds names and pictures, and hands the
 * result to the scroller. A death without a picture of its cause yields an empty item, which the
 * scroller ignores.
 */
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>Adds a line to the feed for each death: the killer, the weapon and the dead player.</summary>
public sealed partial class KillFeed : Behaviour
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    [Field] private ItemScrollerView _scroller = null!;

    private FeedItemFactory? _feedItemFactory;

    /// <summary>Whether to add no lines.</summary>
    public bool DisableTextScroller { get; set; }

    /// <summary>
    /// Created at the first line and then kept, so the configuration must be loaded by then.
    /// </summary>
    private FeedItemFactory FeedItems =>
        _feedItemFactory ??= new FeedItemFactory(GameCore.Config.Find<CharactersConfigObject>()!, GameCore.Config.SkillsConfig, Assets.Load<AbilitySystemConfig>());

    public void Add(SomeoneDiesStruct data)
    {
        // Deaths reported while this is set are dropped, not shown later.
        if (DisableTextScroller)
            return;

        _scroller.AddItemToScroll(FeedItems.CreateFeedItem(
            CharacterNames.Shown(data.AttackerName, data.AttackerChar), data.AttackerChar ?? "", data.AttackerWeapon.ToDeadlySkill(), data.RarityWeapon,
            CharacterNames.Shown(data.DeadName, data.DeadChar), data.DeadChar ?? "", data.AbilitySystemId));
    }
}
