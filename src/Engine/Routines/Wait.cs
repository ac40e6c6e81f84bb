namespace Engine;

/// <summary>What a coroutine waits for before it goes on.</summary>
public readonly struct Wait
{
    internal enum Kind : byte { Frame, EndOfFrame, FixedStep, Seconds, Condition, Routine }

    private Wait(Kind what) => What = what;

    internal Kind What { get; }
    internal float Length { get; private init; }
    internal Func<bool>? Condition { get; private init; }
    internal Routine Other { get; private init; }

    public static Wait NextFrame => new(Kind.Frame);

    /// <summary>Until the frame has been drawn.</summary>
    public static Wait EndOfFrame => new(Kind.EndOfFrame);

    /// <summary>Until the physics of the running or next fixed step are done.</summary>
    public static Wait FixedStep => new(Kind.FixedStep);

    /// <summary>Scaled seconds; at least until the next frame.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds) { Length = seconds };

    /// <summary>Until a condition holds, asked now and then once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Condition) { Condition = condition };

    /// <summary>Until a task ends; its failure ends the routine.</summary>
    public static Wait For(Task task) =>
        Until(() =>
        {
            if (!task.IsCompleted)
                return false;

            task.GetAwaiter().GetResult();
            return true;
        });

    /// <summary>Until another routine has come to its end.</summary>
    public static Wait For(Routine routine) => new(Kind.Routine) { Other = routine };

    public static implicit operator Wait(Routine routine) => For(routine);
}
