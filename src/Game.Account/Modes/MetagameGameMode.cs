using Protos;

namespace Game.Account.Modes;

/// <summary>A period during which a slot of the play menu offers a game mode. Times are in Unix seconds.</summary>
/// <param name="Index">The number of the period within the slot's present cycle, from 0.</param>
/// <param name="EndsAt">The first second after the period.</param>
public sealed record MetagameGameMode(DataGameMode Spec, int Index, long StartsAt, long EndsAt)
{
    public string Key => Spec.Key;

    public int TeamSize => (int)Spec.TeamSize;

    public GameModeType Type => Spec.GetGameModeType();
}
