namespace Engine;

/// <summary>A wait of a coroutine: for a frame, a time, a condition, a task or another coroutine.</summary>
public readonly struct Wait
{
    internal enum Kind : byte { Frame, EndOfFrame, FixedStep, Seconds, Condition, Routine }

    private Wait(Kind what) => What = what;

    internal Kind What { get; }
    internal float Length { get; private init; }
    internal Func<bool>? Condition { get; private init; }
    internal Routine Other { get; private init; }

    public static Wait NextFrame => new(Kind.Frame);

    /// <summary>Waits until the frame has been drawn.</summary>
    public static Wait EndOfFrame => new(Kind.EndOfFrame);

    /// <summary>Waits until the physics of the running or next fixed step are done.</summary>
    public static Wait FixedStep => new(Kind.FixedStep);

    /// <summary>Waits for some scaled seconds, at least until the next frame.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds) { Length = seconds };

    /// <summary>Waits until a condition holds, which is tested now and then once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Condition) { Condition = condition };

    /// <summary>Waits until a task ends; if the task fails, the coroutine ends.</summary>
    public static Wait For(Task task) =>
        Until(() =>
        {
            if (!task.IsCompleted)
                return false;

            task.GetAwaiter().GetResult();
            return true;
        });

    /// <summary>Waits until another coroutine has ended.</summary>
    public static Wait For(Routine routine) => new(Kind.Routine) { Other = routine };

    public static implicit operator Wait(Routine routine) => For(routine);
}
