using Protos;

namespace Game.Match.Players;

/// <summary>How strong a player is beside the one who looks at him.</summary>
/// <param name="Modified">The level that counts when damage is worked out.</param>
/// <param name="LocalLevel">The level of the one who looks.</param>
/// <param name="LocalModified">What counts of it.</param>
/// <param name="PrestigeTitle">What the player has earned with his animal.</param>
/// <param name="IsMaxedOut">He has made all of his animal that can be made of it.</param>
public readonly record struct PlayerLevels(int Level, float Modified, int LocalLevel, float LocalModified, PrestigeTitle PrestigeTitle = PrestigeTitle.None, bool IsMaxedOut = false);
