namespace Engine;

/// <summary>Thrown in place of an answer that nobody waits for any more, because the game restarts.</summary>
/// <remarks>
/// It is neither a failure nor a cancellation, so that callers who handle these do not catch it. Only their finally blocks run, and the log ignores it.
/// </remarks>
public sealed class RestartException() : Exception("The game restarts.");
