namespace Engine;

/// <summary>A field that content can set.</summary>
/// <param name="Name">The name in code; content may leave out the underscore and write the first letter small.</param>
/// <param name="Type">The field's own type.</param>
/// <param name="Alias">Further names, separated by spaces.</param>
/// <param name="Record">Gives the record type of the field, or of the items of its list or map; null for other types.</param>
/// <param name="IsLive">Whether the field has a property, so that a binding can change it while its object is in use.</param>
/// <param name="IsPart">Whether the field receives the element whose id is the field's name, without being set in content.</param>
/// <param name="IsOptional">Whether the type is nullable.</param>
/// <param name="IsPresentation">Whether the field only matters for pictures and sound.</param>
/// <param name="IsLate">Whether the field can hold a <see cref="LateReference"/> until its assets are first used.</param>
public sealed record ContentField(string Name, Type Type, string? Alias = null, Func<ContentType>? Record = null, bool IsLive = false, bool IsPart = false, bool IsOptional = false, bool IsPresentation = false, bool IsLate = false)
{
    /// <summary>The last words of names whose numbers are never negative. A minus sign there is a mistake.</summary>
    private static readonly string[] Quantities =
        ["Seconds", "Duration", "Cooldown", "Time", "Delay", "Ticks", "Fps", "Count", "Amount", "Number", "Price", "Chance", "Health", "Damage", "Radius", "Range", "Width", "Size", "Length"];

    internal ContentType Owner { get; set; } = null!;
    internal int Index { get; set; }

    public object? Get(object target) => Owner.Getter!(target, Index);

    public void Set(object target, object? value) => Owner.Setter!(target, Index, value);

    /// <summary>Changes the field of an object that is in use, through its property.</summary>
    public void Change(object target, object? value) => Owner.Changer!(target, Index, value);

    /// <summary>Whether a value is a number that the field cannot mean, going by its name. If its default is below 0, as with -1 for "none", others may be, too.</summary>
    internal bool IsTooSmall(object target, object? value) =>
        IsNegative(value) && Array.Exists(Quantities, word => Name.EndsWith(word, StringComparison.OrdinalIgnoreCase))
        && !(ContentTypes.Of(target.GetType())?.Create?.Invoke() is { } untouched && IsNegative(Get(untouched)));

    private static bool IsNegative(object? value) => value is int and < 0 or float and < 0 or double and < 0;

    /// <summary>The name as content writes it: "_maxHealth" and "MaxHealth" become "maxHealth".</summary>
    internal static string Plain(string name)
    {
        var bare = name.TrimStart('_');
        return bare.Length == 0 || char.IsLower(bare[0]) ? bare : char.ToLowerInvariant(bare[0]) + bare[1..];
    }
}
