using Game.Platform.Texts;

namespace Game.Screens.Tutorials;

/// <summary>A hint that leads the player to an element.</summary>
/// <param name="Other">The id of an element that the player may tap instead.</param>
internal sealed record Hint([property: TextKey] string TextKey, GuidePlace Place, string Other = "");
