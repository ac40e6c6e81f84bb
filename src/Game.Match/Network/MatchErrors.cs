using Engine.Network;

namespace Game.Match.Network;

/// <summary>Tells clients why they cannot take part in the match.</summary>
public static class MatchErrors
{
    /// <summary>Sends an error to a client, which then leaves the match.</summary>
    public static void SendError(this NetworkConnection connection, MatchErrorType type, string text, int channel = 0) =>
        connection.Send(new ErrorMessage((byte)type, text), channel);
}
