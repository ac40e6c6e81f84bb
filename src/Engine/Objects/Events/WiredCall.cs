namespace Engine;

/// <summary>A handler that content wired to an event, with the argument that content gave it, if any.</summary>
public sealed record WiredCall(EngineObject Target, ContentHandler Handler, object? Argument)
{
    internal void Invoke(object? argument)
    {
        if (Target.Exists())
            Handler.Call(Target, Argument ?? argument);
    }

    internal WiredCall Copy(CopyContext copy) => this with { Target = copy.Reference(Target) };
}
