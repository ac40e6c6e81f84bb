using Game.Platform.Texts;

namespace Game.Screens.Tutorials;

/// <summary>What a player is to touch next, and why.</summary>
/// <param name="Other">The id of what he may touch instead.</param>
internal sealed record Hint([property: TextKey] string TextKey, GuidePlace Place, string Other = "");
