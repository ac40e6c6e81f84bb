using Game.Platform.Sound;

namespace Game.Match.Abilities;

/// <summary>A kind of sound that steps write and read.</summary>
public sealed partial class SoundTypeNode : DataNode<SoundType>;
