namespace Game.Match.Visibility;

/// <summary>The pictures that warn a hidden player who is seen.</summary>
public enum WarningImageType
{
    ALL = 0,
    CHAMELEON_EYE = 1,
    SHARK_DANGER = 2,
    GIRAFFE_SPECIAL = 3,
    EAGLE_SPECIAL = 4,
    TARGET_SPECIAL = 5,
}
