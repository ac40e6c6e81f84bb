using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>A type of request, and how client and server treat it.</summary>
/// <param name="Name">The name in the protocol: "metagame.chestHandler.open".</param>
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

    /// <summary>True if the request may change the account. The client then retries
    /// it, over any number of connections, until the server answers.</summary>
    public bool IsDeed => !Refreshes && !ChangesNothing;

    public sealed override string ToString() => Name;
}

/// <summary>A route with its type of answer.</summary>
public sealed record Route<TAnswer>(string Name) : Route(Name) where TAnswer : IMessage<TAnswer>, new()
{
    /// <summary>The result codes that mean success; null if the answer has no code.</summary>
    public IReadOnlyList<string>? Accepted { get; init; }

    /// <summary>Reads the answer's field with the result code; null if it has none.</summary>
    public Func<TAnswer, string>? ReadCode { get; init; }

    public Action<TAnswer, string>? WriteCode { get; init; }

    /// <summary>The refusal that an answer contains; null if the request succeeded.</summary>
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
