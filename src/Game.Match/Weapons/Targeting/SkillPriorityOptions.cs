using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>The kinds of targets that skills distinguish.</summary>
public enum SkillPriorityItem
{
    Self,
    Ally,
    Enemy,

    /// <summary>A minion or a carried child.</summary>
    Bot,
    Guard,
    Obstacle,
    ObstacleBombPass,
    ObstacleProjectilePass,
}

/// <summary>The order in which a skill prefers kinds of targets.</summary>
public sealed partial class SkillPriorityOptions : DataAsset
{
    private const string Barrel = "Barrel";

    [Dependency] private static partial GameCore Core { get; }

    /// <summary>The kinds of targets, the preferred ones first.</summary>
    [Field(Alias = "order")] private List<SkillPriorityItem> _priorities = [.. Enum.GetValues<SkillPriorityItem>()];

    /// <summary>The priority of a target, higher is better; -1 if it is none. A kind that is missing in the list has the highest priority.</summary>
    public int GetPriority(SceneObject target, PlayerController localPlayerController) =>
        FindKind(target, localPlayerController) is { } kind ? _priorities.Count - _priorities.IndexOf(kind) : -1;

    private static SkillPriorityItem? FindKind(SceneObject target, PlayerController local)
    {
        if (target.Tag == Barrel && target.Layer == 0)
            return SkillPriorityItem.ObstacleBombPass;

        if (((LayerMask)GameplayHelper.ObstacleHitMask).Contains(target.Layer))
            return Enum.TryParse<SkillPriorityItem>(Runtime.Current.Get<LayerNames>()[target.Layer], out var kind) ? kind : null;

        if (target.GetComponent<PlayerController>() is not { } player)
            return null;

        if (player.IsGuard)
            return SkillPriorityItem.Guard;

        if (player == local)
            return SkillPriorityItem.Self;

        if (player.IsChild)
            return SkillPriorityItem.Bot;

        return Core.RefereeHolder.IsSameTeam(player.NetId, local.NetId, strongOnly: false) ? SkillPriorityItem.Ally : SkillPriorityItem.Enemy;
    }
}
