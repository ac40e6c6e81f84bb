using System.Numerics;
using Engine.Animation;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>An oxpecker flutters on its way, and one sees whether it pecks at skin or at ticks.</summary>
public sealed partial class OxpeckerRenderer : MinionRenderer
{
    private static readonly AnimatorName IsMovingName = "moving";
    private static readonly AnimatorName AttackMode = "attacking";
    private static readonly AnimatorName HealingMode = "healing";

    /// <summary>Follows it while the hippo's instinct makes it fast.</summary>
    [Field] private WindParticles _primalVfx = null!;

    [Field] private PooledParticleSystem? _healVfx;

    /// <summary>Lies under the first of the flock while it looks for somebody.</summary>
    [Field] private PooledParticleSystem? _patrolVfx;

    private PlayerController? _player;
    private OxPeckerCommandController? _commander;
    private SpeedFlowPrimalInstinct? _flow;
    private bool _isBlowing;
    private bool _isPatrolling;
    private BotPlayMode? _mode;

    public override void UpdateLoop()
    {
        base.UpdateLoop();
        SetBool(IsMovingName, MovementAxis != Vector2.Zero);
        FindCommander();
        if (_commander.Exists() && _mode != _commander.Mode)
            SetPlayMode(_commander.Mode);

        if (_flow.Exists() && _isBlowing != _flow.IsBlowing)
            ShowWind(_flow.IsBlowing);

        ShowSight();
        var isPatrolling = _commander.Exists() && _commander.TargetNetId == 0 && IsFirst;
        if (_isPatrolling == isPatrolling)
            return;

        _isPatrolling = isPatrolling;
        if (isPatrolling)
            _patrolVfx.Begin();
        else
            _patrolVfx.End();
    }

    public override void ResetState()
    {
        base.ResetState();
        (_commander, _mode, _flow) = (null, null, null);
        ShowWind(false);
        _isPatrolling = false;
        _healVfx.End();
        _patrolVfx.End();
    }

    private bool IsFirst => _player.Exists() && _commander!.MinionsNetIdList is { Count: > 0 } all && all[0] == _player.NetId;

    private void FindCommander()
    {
        if (_commander.Exists())
            return;

        _player = GetComponentInParent<PlayerController>();
        _flow = GetComponentInParent<SpeedFlowPrimalInstinct>();
        if (_player is { ParentNetId: not 0 and var owner })
            _commander = GameNetworkHelper.GetObjectFromNetIdValue<OxPeckerCommandController>(owner);
    }

    /// <summary>Its player sees on whom the flock sits, and who is about there.</summary>
    private void ShowSight()
    {
        if (GetComponentInParent<GrassRingController>() is { } ring)
            ring.AlwaysShown = _commander.Exists() && _commander.IsOut && IsFirst ? VisibilityType.Grass : VisibilityType.None;
    }

    private void ShowWind(bool isBlowing)
    {
        _isBlowing = isBlowing;
        if (!isBlowing)
        {
            _primalVfx.EffectEnd();
            return;
        }

        _primalVfx.EffectStarted();
        _primalVfx.EffectSetting(_flow!.Wind);
    }

    private void SetPlayMode(BotPlayMode mode)
    {
        _mode = mode;
        SetBool(AttackMode, mode == BotPlayMode.Attack);
        SetBool(HealingMode, mode == BotPlayMode.Support);
        Squash();
        if (mode == BotPlayMode.Support)
            _healVfx.Begin();
        else
            _healVfx.End();
    }
}
