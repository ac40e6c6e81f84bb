/*
 * Holds one player's part of a match result as plain values, and finds the live player object by
 * PlayerNetId through the session only when asked.
 */
using Engine.Network;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Status;

namespace Game.Match.Flow;

/// <summary>One player in the result of a match.</summary>
[Wire]
public readonly partial record struct MatchFinishedPlayerStruct(
    string? PlayerId,
    uint PlayerNetId,
    int PlayerKills,
    int PlayerCharLevel,
    string? PlayerName,
    string? PlayerCharacterKey,
    uint PlayerSkinId,
    PlayerItemStruct[]? PlayerItems,
    byte[]? WeaponsRarity,
    bool IsSubscriber,
    string? ClanName,
    int PlayerLoadoutSize,
    bool IsBot)
{
    [Dependency] private partial NetworkSession Session { get; }

    /// <summary>
    /// An ordinal substring test; a null key compares null with true and so gives false.
    /// </summary>
    public bool IsGuard => PlayerCharacterKey?.Contains("guard", StringComparison.Ordinal) == true;

    /// <summary>The player's object; null once this program has destroyed it.</summary>
    public PlayerController? GetController() =>
        Session.Find(PlayerNetId) is { } identity ? identity.GetComponent<PlayerController>() : null;

    /// <summary>
    /// Also false when the session finds no object.
    /// </summary>
    public bool IsLocalPlayer() => GetController() is { IsLocalPlayer: true };
}
