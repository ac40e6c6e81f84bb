using Engine.Network;
using Game.Match.Network;
using Game.Match.Players;

namespace Game.Match.Visibility;

/// <summary>On the server, the character through whose eyes a client's player looks; none for who sees everything.</summary>
/// <param name="Character">His own, or the one whom he watches after his death.</param>
/// <param name="TicksBehind">By how many ticks his program shows others later than the server has them there.</param>
internal readonly record struct Viewer(VisibilityController? Character, int TicksBehind)
{
    /// <summary>Units that somebody runs in a tick.</summary>
    private const float Step = 0.25f;

    /// <summary>Whoever claims to be farther behind gets no more.</summary>
    private const int MostTicksBehind = 8;

    /// <summary>By how much somebody must go farther away than he came to be forgotten, or each step could change it.</summary>
    private const float Margin = 1;

    /// <summary>Both may come nearer until the program has heard of it, and it shows the other one where he was before.</summary>
    private float Notice => (2 * TicksBehind + 1) * Step;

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

    /// <param name="character">Who may hide.</param>
    /// <param name="isKnown">The client is told of him already.</param>
    public bool MayKnow(VisibilityController? character, bool isKnown = false) =>
        !character.Exists() || character.IsKnownTo(Character, Notice + (isKnown ? Margin : 0));
}
