/*
 * Derives the texts and numbers of a profile card from one bound Profile, with neutral values for
 * as long as it is null.
 */
using Engine.Ui;
using Game.Metagame.Players;

namespace Game.Screens.Players;

/// <summary>A player's league, name, trophies and statistics on one card: <c>&lt;PlayerProfileInfo profile="{Profile}"/&gt;</c>.</summary>
public sealed partial class PlayerProfileInfo : UiBehaviour
{
    private const int LettersOfId = 8;

    [Bind] public partial MetagamePlayerProfile? Profile { get; set; }

    [Bind] public int League => Profile?.League ?? -1;
    [Bind] public int Trophies => Profile?.Trophies ?? 0;
    [Bind] public string PlayerName => Profile?.Name ?? "";
    [Bind] public bool IsSubscriber => Profile?.IsSubscriber ?? false;
    /// <summary>
    /// Keeps the first eight characters; Math.Min prevents the range from running past the end of a
    /// shorter id.
    /// </summary>
    [Bind] public string ShortId => Profile == null ? "" : Profile.Id[..Math.Min(LettersOfId, Profile.Id.Length)];
    [Bind] public IReadOnlyList<ProfileStatistic> Statistics => ProfileStatistic.List(Profile);
}
