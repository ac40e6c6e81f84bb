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

/// <summary>The game looks the same in menus and matches: each level that players choose has one of the engine's.</summary>
public sealed class YarvoQualitySettings : QualitySettings<YarvoRuntimeQuality, YarvoRuntimeContext, QualityLevel>
{
    protected override YarvoRuntimeQuality SelectRuntimeQuality(QualityLevel baseQuality, YarvoRuntimeContext runtimeContext)
    {
        if (runtimeContext != YarvoRuntimeContext.Game)
            throw new ArgumentOutOfRangeException(nameof(runtimeContext));

        return Enum.IsDefined(baseQuality) ? (YarvoRuntimeQuality)baseQuality : throw new ArgumentOutOfRangeException(nameof(baseQuality));
    }
}
