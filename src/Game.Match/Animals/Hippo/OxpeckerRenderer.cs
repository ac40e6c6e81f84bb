/*
 * Turns the state of the hippo's OxPeckerCommandController and of the bird's wind instinct into
 * animation, particles and sound. UpdateLoop compares the current state with what was last shown,
 * which the private fields remember, and mostly acts on a difference only. The commander sits on
 * the hippo, so it is looked up through the bird's ParentNetId until it is found. Effects meant
 * once per flock are left to the first bird in the commander's list. ResetState forgets
 * everything, so that the next use of the bird starts afresh.
 */
using System.Numerics;
using Engine.Animation;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Shows an oxpecker: it flies, heals or attacks.</summary>
public sealed partial class OxpeckerRenderer : MinionRenderer
{
    private static readonly AnimatorName IsMovingName = "moving";
    private static readonly AnimatorName AttackMode = "attacking";
    private static readonly AnimatorName HealingMode = "healing";

    /// <summary>Wind behind the bird while the hippo's instinct is active.</summary>
    [Field] private WindParticles _primalVfx = null!;

    [Field] private PooledParticleSystem? _healVfx;

    /// <summary>Ground effect below the first bird while it looks for a target.</summary>
    [Field] private PooledParticleSystem? _patrolVfx;

    private PlayerController? _player;
    private OxPeckerCommandController? _commander;
    private SpeedFlowPrimalInstinct? _flow;
    private bool _isBlowing;
    private bool _isPatrolling;
    /// <summary>
    /// Null until the first look at the commander, so that no sound plays merely because the bird
    /// has appeared.
    /// </summary>
    private bool? _isOnDuty;
    /// <summary>
    /// Null differs from every mode, so the first one read from the commander is shown even if it
    /// is Attack, whose value is 0.
    /// </summary>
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

        // Comes after the wind check, because it reads the _isBlowing that ShowWind has just
        // updated.
        PlayWindSounds();
        ShowSight();
        // A target id of 0 means that the birds circle over a place. IsFirst has to come after the
        // Exists check, as it reads the commander without one.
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
        (_commander, _mode, _flow, _isOnDuty) = (null, null, null, null);
        // Works although _flow is already null, since ShowWind reads it only when the wind starts.
        ShowWind(false);
        _isPatrolling = false;
        _healVfx.End();
        _patrolVfx.End();
    }

    private bool IsFirst => _player.Exists() && _commander!.MinionsNetIdList is { Count: > 0 } all && all[0] == _player.NetId;

    private void FindCommander()
    {
        // Once found, the commander is kept; if it stops existing, the search begins again on the
        // next frame.
        if (_commander.Exists())
            return;

        _player = GetComponentInParent<PlayerController>();
        _flow = GetComponentInParent<SpeedFlowPrimalInstinct>();
        // With a parent id of 0 there is no owner to look up yet, so the commander stays null and
        // a later frame tries again.
        if (_player is { ParentNetId: not 0 and var owner })
            _commander = GameNetworkHelper.GetObjectFromNetIdValue<OxPeckerCommandController>(owner);
    }

    /// <summary>Shows the hippo's player the surroundings of the birds' target.</summary>
    private void ShowSight()
    {
        // Written on each frame, so the ring falls back to None as soon as the birds are home or
        // another bird becomes first.
        if (GetComponentInParent<GrassRingController>() is { } ring)
            ring.AlwaysShown = _commander.Exists() && _commander.IsOut && IsFirst ? VisibilityType.Grass : VisibilityType.None;
    }

    /// <summary>Plays the sound of the wind when the birds leave for a task, and when they are back. One bird does it for all.</summary>
    private void PlayWindSounds()
    {
        if (!_commander.Exists() || !_flow.Exists())
            return;

        // Circling over a place counts as duty too, because IsHome is true only while the hippo
        // itself is the target.
        var isOnDuty = !_commander.IsHome;
        if (_isOnDuty is { } before && before != isOnDuty && _isBlowing && IsFirst && GetComponentInParent<PlayerSoundController>() is IPrimalRenderer sounds)
        {
            if (isOnDuty)
                sounds.EffectStarted();
            else
                sounds.EffectEnd();
        }

        // Updated even when this bird played nothing, so that a later change is compared with the
        // latest state and not with an old one.
        _isOnDuty = isOnDuty;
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
        // Stored first, so that UpdateLoop does not run the same change, with its squash, again on
        // the next frame.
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
