using Game.Platform.Texts;

namespace Game.Screens.Tutorials;

/// <summary>What a player is to touch next, and why.</summary>
internal sealed record Hint([property: TextKey] string TextKey, GuidePlace Place);
