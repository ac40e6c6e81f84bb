namespace Game.Match.Status;

/// <summary>The names of the numbers that come with the application of a status.</summary>
public static class StatusAttributes
{
    /// <summary>How far a blinded player still sees.</summary>
    public const string Radius = "radius";

    /// <summary>Damage per hit.</summary>
    public const string Damage = "status_damage";

    /// <summary>Ticks between two hits.</summary>
    public const string DamageTick = "status_damageTick";

    /// <summary>The network id of the attacker.</summary>
    public const string AttackerId = "status_attacker_id";

    /// <summary>What is added to a status value.</summary>
    public const string Value = "status_value";

    /// <summary>How far infrared vision reaches on the map.</summary>
    public const string InfraredRadius = "infrared_binoculars_detection_radius";

    /// <summary>What comes with a status that changes a value, and nothing else.</summary>
    public static Dictionary<string, float> Of(float value) => new() { [Value] = value };

    /// <summary>The number of that name, if it was given.</summary>
    internal static float? Find(this IReadOnlyDictionary<string, float>? attributes, string name) =>
        attributes != null && attributes.TryGetValue(name, out var value) ? value : null;

    /// <summary>The nearest whole number, the even one of two.</summary>
    internal static int ToWhole(this float value) => (int)MathF.Round(value);
}
