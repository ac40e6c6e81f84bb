using Engine.Network;
using Game.Match.Skills;

namespace Game.Match.Flow;

/// <summary>Tells everyone that a player got or dropped a unique skill.</summary>
/// <remarks>Sends the player's number in full, unlike the record that it carries.</remarks>
[Wire]
public readonly partial record struct UniqueInteractionsMsg(
    bool IsGetting,
    [property: Wire(WireForm.Fixed)] uint PlayerId,
    string? PlayerName,
    string? PlayerChar,
    SkillCategory UniqueType)
{
    public UniqueInteractionsMsg(UniqueInteractionsStruct interaction)
        : this(interaction.IsGetting, interaction.PlayerId, interaction.PlayerName, interaction.PlayerChar, interaction.UniqueType)
    {
    }

    public UniqueInteractionsStruct Interaction => new(IsGetting, PlayerId, PlayerName, PlayerChar, UniqueType);
}
