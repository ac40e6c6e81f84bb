namespace Engine.Animation;

/// <summary>The stretch during which an activation track's object is active.</summary>
public sealed partial class ActiveClip : TimelineClip;
