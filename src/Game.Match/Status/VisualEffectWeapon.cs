namespace Game.Match.Status;

/// <summary>What shows on a weapon whose shots bring a status.</summary>
public enum VisualEffectWeapon : byte
{
    None = 0,
    Poison = 1,
    Freeze = 2,
}
