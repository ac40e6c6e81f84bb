namespace Engine;

/// <summary>The moments at which a component can post its event.</summary>
public enum AudioTrigger { Awake, Start, Enable, Disable, Destroy }
