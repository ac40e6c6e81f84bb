using Game.Platform.Reporting;

namespace Game.Metagame.AbTests;

/// <summary>Reports the player's group in an A/B test to analytics.</summary>
[AnalyticsEvent("ABTestAttribution")]
internal sealed record TestAttribution(string Name, string Group, int Version = 1);
