using Engine.Network;
using Game.Match.Network;
using Game.Match.Players;

namespace Game.Match.Visibility;

/// <summary>On the server, the character through whose eyes a client's player sees the match.</summary>
/// <param name="Character">The player's own character, or the one watched after death; null for a viewer who sees everything.</param>
/// <param name="TicksBehind">Ticks by which the client shows other players later than the server.</param>
internal readonly record struct Viewer(VisibilityController? Character, int TicksBehind)
{
    /// <summary>Distance in world units that a character runs in a tick.</summary>
    private const float DistancePerTick = 0.25f;

    /// <summary>The highest accepted delay in ticks. Clients gain nothing by claiming more.</summary>
    private const int MostTicksBehind = 8;

    /// <summary>
    /// Additional distance in world units after which a known character is hidden again, so that it does not appear and disappear with each
    /// step.
    /// </summary>
    private const float DistanceToForget = 1;

    /// <summary>
    /// Distance in world units by which a character must be sent in advance: both players can approach until the client has received it, and
    /// the client shows its position with a delay.
    /// </summary>
    private float Notice => (2 * TicksBehind + 1) * DistancePerTick;

    public static Viewer Of(NetworkConnection connection)
    {
        var player = connection.Player;
        if (!player.Exists())
            return new Viewer(null, MostTicksBehind);

        var watched = player.GetComponent<PlayerSpectatorController>() is { } spectator ? spectator.TargetObj : player.SceneObject;
        var latency = player.GetComponent<PlayerLatencyController>();
        return new Viewer(
            watched.Exists() ? watched.GetComponent<VisibilityController>() : null,
            latency is { LerpTicks: > 0 } ? Math.Min((int)latency.LerpTicks, MostTicksBehind) : MostTicksBehind);
    }

    /// <param name="character">The character that may be hidden.</param>
    /// <param name="isKnown">Whether the client already receives the character.</param>
    public bool MayKnow(VisibilityController? character, bool isKnown = false) =>
        !character.Exists() || character.IsKnownTo(Character, Notice + (isKnown ? DistanceToForget : 0));
}
