namespace Engine;

/// <summary>A handler that content wired to an event, with the argument given in content, if any.</summary>
/// <param name="Row">The list row from which the event comes; the row's item becomes the argument.</param>
public sealed record WiredCall(EngineObject Target, ContentHandler Handler, object? Argument, EngineObject? Row = null)
{
    internal void Invoke(object? argument)
    {
        if (!Target.Exists())
            return;

        argument = Argument ?? (Row as IStandIn)?.Actual ?? argument;
        if (Target is not IStandIn standIn)
            Handler.Call(Target, argument);
        else if (standIn.Actual is { } actual && standIn.FindHandler(Handler.Name) is { } handler)
            handler.Call(actual, argument);
    }

    internal WiredCall Copy(CopyContext copy) => this with { Target = copy.Reference(Target), Row = copy.Reference(Row) };
}
