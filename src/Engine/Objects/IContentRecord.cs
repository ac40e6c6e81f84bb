namespace Engine;

/// <summary>A plain class whose marked fields content sets and copies take over; the compiler writes the members.</summary>
/// <remarks>Name it only on a base type or an interface that has no marked fields itself.</remarks>
public interface IContentRecord
{
    IContentRecord CreateSame();

    void CopyFields(IContentRecord source, CopyContext copy);

    /// <summary>Gives what content does not set the values of a record of the same class that nobody has used; only below a class marked with <see cref="ReusableAttribute"/>.</summary>
    void StartOver(IContentRecord fresh) => throw new NotSupportedException($"{GetType()} is not reusable.");
}

/// <summary>A value type whose marked fields hold more than plain values; the compiler writes the member.</summary>
public interface IContentValue<out TSelf> where TSelf : struct
{
    TSelf Copy(CopyContext copy);
}
