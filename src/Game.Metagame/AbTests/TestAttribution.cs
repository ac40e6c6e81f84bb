using Game.Platform.Reporting;

namespace Game.Metagame.AbTests;

/// <summary>Reports in which group of an A/B test the player is.</summary>
[AnalyticsEvent("ABTestAttribution")]
internal sealed record TestAttribution(string Name, string Group, int Version = 1);
