namespace Game.Match.Movement;

/// <summary>Why a character is pushed.</summary>
public enum MovementForceType : byte
{
    None,
    Dash,
    KnockBack,
    SelfKnockback,
    AnimationMove,
}
