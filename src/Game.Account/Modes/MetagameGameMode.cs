using Protos;

namespace Game.Account.Modes;

/// <summary>One turn of a game mode in a slot of the play menu. Times are Unix seconds.</summary>
/// <param name="Index">How many turns the slot's present cycle had before.</param>
/// <param name="EndsAt">No longer part of the turn.</param>
public sealed record MetagameGameMode(DataGameMode Spec, int Index, long StartsAt, long EndsAt)
{
    public string Key => Spec.Key;

    public int TeamSize => (int)Spec.TeamSize;

    public GameModeType Type => Spec.GetGameModeType();
}
