namespace Game.Match.Visibility;

/// <summary>The icons that warn a hidden player of being seen.</summary>
public enum WarningImageType
{
    ALL = 0,
    CHAMELEON_EYE = 1,
    SHARK_DANGER = 2,
    GIRAFFE_SPECIAL = 3,
    EAGLE_SPECIAL = 4,
    TARGET_SPECIAL = 5,
}
