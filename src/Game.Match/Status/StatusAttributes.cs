namespace Game.Match.Status;

/// <summary>The names of the values that are passed when a status is applied.</summary>
public static class StatusAttributes
{
    /// <summary>The radius in world units that a blinded player still sees.</summary>
    public const string Radius = "radius";

    /// <summary>Damage of each hit.</summary>
    public const string Damage = "status_damage";

    /// <summary>Ticks between two hits.</summary>
    public const string DamageTick = "status_damageTick";

    /// <summary>The network id of the attacker.</summary>
    public const string AttackerId = "status_attacker_id";

    /// <summary>The amount that is added to a status value.</summary>
    public const string Value = "status_value";

    /// <summary>The radius in world units that infrared vision shows on the map.</summary>
    public const string InfraredRadius = "infrared_binoculars_detection_radius";

    /// <summary>Creates the attributes of a status that changes a value and needs nothing else.</summary>
    public static Dictionary<string, float> Of(float value) => new() { [Value] = value };

    /// <summary>The value with a name; null when it was not passed.</summary>
    internal static float? Find(this IReadOnlyDictionary<string, float>? attributes, string name) =>
        attributes != null && attributes.TryGetValue(name, out var value) ? value : null;

    /// <summary>Rounds to a whole number, and halves to the even one.</summary>
    internal static int ToWhole(this float value) => (int)MathF.Round(value);
}
