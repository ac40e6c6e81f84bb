namespace Engine;

/// <summary>A placeholder for an object that code provides later, so that a template can refer to it.</summary>
public interface IStandIn
{
    object? Actual { get; }

    /// <summary>Finds a handler of the actual object, whose class may differ from the class that was known when the template was read.</summary>
    ContentHandler? FindHandler(string name);
}
