namespace Engine;

/// <summary>A field that content can set.</summary>
/// <param name="Name">The name in code; content may leave out the underscore and write the first letter small.</param>
/// <param name="Type">The field's own type.</param>
/// <param name="Alias">Further names, separated by spaces.</param>
/// <param name="Record">Tells the record type that the field, its list or its map holds, if it holds any.</param>
/// <param name="IsLive">A property stands before the field, so that it can change while its object is at work.</param>
/// <param name="IsPart">It holds the element whose id is its name, without being set.</param>
/// <param name="IsOptional">Its type says that it may hold nothing.</param>
/// <param name="IsPresentation">It only matters to who sees or hears its object.</param>
/// <param name="IsLate">It takes a <see cref="LateReference"/> in place of the assets that it names.</param>
public sealed record ContentField(string Name, Type Type, string? Alias = null, Func<ContentType>? Record = null, bool IsLive = false, bool IsPart = false, bool IsOptional = false, bool IsPresentation = false, bool IsLate = false)
{
    internal ContentType Owner { get; set; } = null!;
    internal int Index { get; set; }

    public object? Get(object target) => Owner.Getter!(target, Index);

    public void Set(object target, object? value) => Owner.Setter!(target, Index, value);

    /// <summary>Changes the field of an object that is at work.</summary>
    public void Change(object target, object? value) => Owner.Changer!(target, Index, value);

    /// <summary>The form in which content writes the name: "_maxHealth" and "MaxHealth" are "maxHealth".</summary>
    internal static string Plain(string name)
    {
        var bare = name.TrimStart('_');
        return bare.Length == 0 || char.IsLower(bare[0]) ? bare : char.ToLowerInvariant(bare[0]) + bare[1..];
    }
}
