namespace Engine;

/// <summary>A method that content can wire to an event.</summary>
/// <param name="Name">The name in code.</param>
/// <param name="Argument">The type of its only argument; null when it takes none.</param>
/// <param name="Alias">Further names, separated by spaces.</param>
public sealed record ContentHandler(string Name, Type? Argument = null, string? Alias = null)
{
    internal ContentType Owner { get; set; } = null!;
    internal int Index { get; set; }

    public void Call(object target, object? argument) => Owner.Caller!(target, Index, argument);
}
