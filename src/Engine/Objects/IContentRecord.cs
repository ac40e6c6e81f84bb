namespace Engine;

/// <summary>A plain class whose marked fields can be set by content and are copied with their owner; the members are generated.</summary>
/// <remarks>Name the interface only on a base type or an interface that has no marked fields itself.</remarks>
public interface IContentRecord
{
    IContentRecord CreateSame();

    void CopyFields(IContentRecord source, CopyContext copy);

    /// <summary>
    /// Resets everything that content does not set, from an unused record of the same class; only for records marked with
    /// <see cref="ReusableAttribute"/>.
    /// </summary>
    void StartOver(IContentRecord fresh) => throw new NotSupportedException($"{GetType()} is not reusable.");
}

/// <summary>A value type whose marked fields hold objects, and therefore need a deep copy; the member is generated.</summary>
public interface IContentValue<out TSelf> where TSelf : struct
{
    TSelf Copy(CopyContext copy);
}
