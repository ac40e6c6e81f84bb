using Engine.Physics;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Plays the gorilla, who leaps on to its target over whoever stands in its way.</summary>
[Plays(CharacterEnum.Gorilla)]
public sealed partial class GorillaBotController : PlayerBotController
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const string IgnoredTag = "IgnoreLogic";
    private const float Near = 2;

    private readonly List<Collider> _around = [];

    protected override bool CheckUseSpecial() => Memory.Target.Exists() && !Special.IsTargetWithin(Near) && IsPressed() && Special.IsReady;

    protected override void UseSpecial()
    {
        var target = Memory.Target;
        if (target.Exists())
            Path.SetTarget(target.Transform.Position);

        Special.Press(Special.Ahead, ticksWithoutAim: 30);
    }

    /// <summary>An enemy stands right beside it.</summary>
    private bool IsPressed()
    {
        _around.Clear();
        Physics.OverlapSphere(Transform.Position, Near, _around, GameplayHelper.PlayerDamageMask);
        var own = GetComponent<PlayerController>()!.NetId;
        foreach (var other in _around)
        {
            if (other.SceneObject != SceneObject && other.Tag != IgnoredTag
                && other.GetComponent<PlayerController>() is { } player && !Core.RefereeHolder.IsSameTeam(player.NetId, own, strongOnly: false))
                return true;
        }

        return false;
    }
}
