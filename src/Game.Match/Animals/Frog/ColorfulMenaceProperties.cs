namespace Game.Match.Animals;

/// <summary>Range of the frog's poison, and its effect on enemies and on allies' weapons.</summary>
public sealed partial class ColorfulMenaceProperties : DataAsset
{
    [Field] public float Radius { get; set; } = 3;

    /// <summary>Damage to an enemy per second.</summary>
    [Field] public int AuraPoisonDamage { get; set; } = 30;

    /// <summary>Seconds for which the poison continues after an enemy has left.</summary>
    [Field] public float AuraPoisonDuration { get; private set; } = 1.5f;

    /// <summary>Seconds for which an ally's weapon stays poisoned after the ally has left.</summary>
    [Field] public float WeaponBuffDuration { get; private set; } = 3;

    /// <summary>Damage per second to a target that was hit with a poisoned weapon.</summary>
    [Field] public int WeaponPoisonDamage { get; private set; } = 20;

    /// <summary>Duration in seconds.</summary>
    [Field] public float WeaponPoisonDuration { get; private set; } = 2;
}
