using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>What a request asks for, and how it is treated.</summary>
/// <param name="Name">As it is on the wire: "metagame.chestHandler.open".</param>
public sealed record Route(string Name)
{
    /// <inheritdoc cref="PanicsAttribute"/>
    public bool Panics { get; init; }

    /// <inheritdoc cref="TellsWhenCancelledAttribute"/>
    public bool TellsWhenCancelled { get; init; }

    /// <inheritdoc cref="OffQueueAttribute"/>
    public bool IsOffQueue { get; init; }

    /// <summary>The codes of answers that are successes; none where all answers are.</summary>
    public IReadOnlyList<string>? Accepted { get; init; }

    public override string ToString() => Name;

    /// <summary>Why the server refused; none when it did not.</summary>
    internal RequestException? FindRefusal(IMessage answer) =>
        Accepted != null && AnswerCode.Of(answer) is var code && !Accepted.Contains(code) ? new RequestException(code, "", answer) : null;
}
