/*
 * A task source that AwaitQueue polls once per run through TryEnd until the task has completed,
 * failed or been cancelled.
 */
namespace Engine;

/// <summary>An await that is waiting for a frame, a time or a condition.</summary>
internal sealed class PendingAwait : TaskCompletionSource
{
    public Clock Clock { get; init; }
    public double Seconds { get; init; }
    public Func<bool>? Condition { get; init; }
    public CancellationToken Cancellation { get; init; }
    public int Frame { get; set; }
    public double Due { get; set; }

    public bool TryEnd(Time time)
    {
        if (TryCancel())
            return true;

        try
        {
            // The frame test makes even a delay of 0 seconds last until a later frame; a condition
            // ignores both frame and time.
            return (Condition != null ? Condition() : time.FrameCount > Frame && time.On(Clock) >= Due) && TrySetResult();
        }
        catch (Exception exception)
        {
            return TrySetException(exception);
        }
    }

    public bool TryCancel() => Cancellation.IsCancellationRequested && TrySetCanceled(Cancellation);
}
