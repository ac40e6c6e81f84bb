using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Kinds of targets among which skills choose.</summary>
public enum SkillPriorityItem
{
    Self,
    Ally,
    Enemy,

    /// <summary>Somebody's minion or child.</summary>
    Bot,
    Guard,
    Obstacle,
    ObstacleBombPass,
    ObstacleProjectilePass,
}

/// <summary>Which kinds of targets a skill prefers.</summary>
public sealed partial class SkillPriorityOptions : DataAsset
{
    private const string Barrel = "Barrel";

    [Dependency] private static partial GameCore Core { get; }

    /// <summary>The first ones before the others.</summary>
    [Field(Alias = "order")] private List<SkillPriorityItem> _priorities = [.. Enum.GetValues<SkillPriorityItem>()];

    /// <summary>The higher the better; -1 for what is no target. A kind that is not in the list counts most.</summary>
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
