using System.Numerics;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Specials;

/// <summary>Sends a player's minions to the place at which the player aims.</summary>
[Starts(SkillSubCategory.OxpeckerCommand)]
[Starts(SkillSubCategory.RatCommand)]
public sealed partial class CommandSpecialGameInputSystem : SpecialGameInputSystem
{
    private const float DistanceToWall = 0.1f;
    private const float SecondsToPoint = 0.6f;

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer && PlayerObject.GetComponent<MinionCommandController>() is { } command)
            command.SetAttackMode(PlayerObject.Transform.Position + FindWay(), Data.Get<float>(NetworkDataType.Radius));
    }

    /// <summary>Shows the command, and lets the player point in its direction for a moment.</summary>
    public override void ExecutePosNotify()
    {
        var way = FindWay();
        ShowSpecial(new SpecialProperties(Skill.SubCategory.ToString(), Range: way.Length(), PlayerNetId: PlayerNetId) { MoveDir = way.ToVector2() });
        Point(PlayerObject, way).Forget();
    }

    private static async Task Point(SceneObject player, Vector3 way)
    {
        player.Face(way);
        player.HoldAim(withWeapon: false);
        await GameTask.Delay(SecondsToPoint);
        if (player.Exists())
            player.ReleaseAim();
    }

    /// <summary>The distance and direction by the push of the stick, up to a wall.</summary>
    private Vector3 FindWay()
    {
        var way = Direction * Data.Get<float>(NetworkDataType.Range);
        return way.ToDirection() * GameplayHelper.MeasureWay(GameplayHelper.ObstacleMask, PlayerObject.Transform.Position, way, way.Length(), DistanceToWall);
    }
}
