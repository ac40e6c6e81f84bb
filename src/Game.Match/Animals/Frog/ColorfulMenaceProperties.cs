namespace Game.Match.Animals;

/// <summary>How far the frog's poison reaches, and what it does to enemies and to the weapons of friends.</summary>
public sealed partial class ColorfulMenaceProperties : DataAsset
{
    [Field] public float Radius { get; set; } = 3;

    /// <summary>What an enemy suffers each second.</summary>
    [Field] public int AuraPoisonDamage { get; set; } = 30;

    /// <summary>Seconds for which an enemy who has left still suffers.</summary>
    [Field] public float AuraPoisonDuration { get; private set; } = 1.5f;

    /// <summary>Seconds for which the weapon of a friend who has left is still poisoned.</summary>
    [Field] public float WeaponBuffDuration { get; private set; } = 3;

    /// <summary>What whoever is hit with such a weapon suffers each second.</summary>
    [Field] public int WeaponPoisonDamage { get; private set; } = 20;

    /// <summary>Seconds.</summary>
    [Field] public float WeaponPoisonDuration { get; private set; } = 2;
}
