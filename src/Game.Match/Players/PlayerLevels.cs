using Protos;

namespace Game.Match.Players;

/// <summary>The level of a player compared with that of the viewer.</summary>
/// <param name="Modified">The level by which damage is computed.</param>
/// <param name="LocalLevel">The viewer's level.</param>
/// <param name="LocalModified">The viewer's level by which damage is computed.</param>
/// <param name="PrestigeTitle">The title that the player has earned with the animal.</param>
/// <param name="IsMaxedOut">Whether the player has bought all upgrades of the animal.</param>
public readonly record struct PlayerLevels(int Level, float Modified, int LocalLevel, float LocalModified, PrestigeTitle PrestigeTitle = PrestigeTitle.None, bool IsMaxedOut = false);
