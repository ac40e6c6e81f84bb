namespace Game.Platform.Preferences;

/// <summary>The engine's levels, by their numbers.</summary>
public enum YarvoRuntimeQuality
{
    GameLow,
    GameMid,
    GameHigh,
}

public enum YarvoRuntimeContext
{
    Game,
}

/// <summary>Uses the same quality in menus and matches: each level of the player's choice has one level of the engine.</summary>
public sealed class YarvoQualitySettings : QualitySettings<YarvoRuntimeQuality, YarvoRuntimeContext, QualityLevel>
{
    protected override YarvoRuntimeQuality SelectRuntimeQuality(QualityLevel baseQuality, YarvoRuntimeContext runtimeContext)
    {
        if (runtimeContext != YarvoRuntimeContext.Game)
            throw new ArgumentOutOfRangeException(nameof(runtimeContext));

        return Enum.IsDefined(baseQuality) ? (YarvoRuntimeQuality)baseQuality : throw new ArgumentOutOfRangeException(nameof(baseQuality));
    }
}
