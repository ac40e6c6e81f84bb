namespace Engine;

/// <summary>Holds the place of an object that code brings along later, so that a template can refer to it.</summary>
public interface IStandIn
{
    object? Actual { get; }

    /// <summary>Finds a handler of the actual object, whose class may differ from the one that the template was checked with.</summary>
    ContentHandler? FindHandler(string name);
}
