namespace Game.Match.Skills;

/// <summary>The skills whose hits start at their user.</summary>
public enum SelfHitSkill
{
    ChargedDash = 0,
    Roar = 1,
    AuraDamage = 2,
    AuraSpeed = 3,
    AuraHeal = 4,
    SpawnLog = 5,
}
