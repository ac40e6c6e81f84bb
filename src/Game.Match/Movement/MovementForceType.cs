namespace Game.Match.Movement;

/// <summary>The causes of forces on a character.</summary>
public enum MovementForceType : byte
{
    None,
    Dash,
    KnockBack,
    SelfKnockback,
    AnimationMove,
}
