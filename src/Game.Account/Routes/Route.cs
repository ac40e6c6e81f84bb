using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>What a request asks for, and how it is treated.</summary>
/// <param name="Name">As it is on the wire: "metagame.chestHandler.open".</param>
public record Route(string Name)
{
    /// <inheritdoc cref="PanicsAttribute"/>
    public bool Panics { get; init; }

    /// <inheritdoc cref="TellsWhenCancelledAttribute"/>
    public bool TellsWhenCancelled { get; init; }

    /// <inheritdoc cref="OffQueueAttribute"/>
    public bool IsOffQueue { get; init; }

    /// <inheritdoc cref="RefreshesAttribute"/>
    public bool Refreshes { get; init; }

    /// <inheritdoc cref="ChangesNothingAttribute"/>
    public bool ChangesNothing { get; init; }

    /// <summary>It may change the account. Whoever asks for it waits until the server has said how it went, over as many connections as that takes.</summary>
    public bool IsDeed => !Refreshes && !ChangesNothing;

    public sealed override string ToString() => Name;
}

/// <summary>A route that knows its answer.</summary>
public sealed record Route<TAnswer>(string Name) : Route(Name) where TAnswer : IMessage<TAnswer>, new()
{
    /// <summary>The codes of answers that are successes; none where all answers are.</summary>
    public IReadOnlyList<string>? Accepted { get; init; }

    /// <summary>Reads the field that tells how the request went; none where answers have no such field.</summary>
    public Func<TAnswer, string>? ReadCode { get; init; }

    public Action<TAnswer, string>? WriteCode { get; init; }

    /// <summary>Why the server refused; none when it did not.</summary>
    public RequestException? FindRefusal(TAnswer answer) =>
        Accepted != null && ReadCode!(answer) is var code && !Accepted.Contains(code) ? new RequestException(code, "", answer) : null;

    internal TAnswer Refuse(RequestException refusal)
    {
        var answer = refusal.Answer is TAnswer said ? said : new TAnswer();
        WriteCode!(answer, refusal.Code);
        return answer;
    }

    internal TAnswer Complete(TAnswer answer)
    {
        if (ReadCode?.Invoke(answer).Length == 0)
            WriteCode!(answer, QuenzaCodes.Ok);

        return answer;
    }
}
