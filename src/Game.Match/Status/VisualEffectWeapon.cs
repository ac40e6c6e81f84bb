namespace Game.Match.Status;

/// <summary>The effects on a weapon whose shots apply a status.</summary>
public enum VisualEffectWeapon : byte
{
    None = 0,
    Poison = 1,
    Freeze = 2,
}
