using Game.Platform.Texts;

namespace Game.Match.Skills;

public static class SkillAttributeMetadataExtension
{
    /// <summary>The value as shown on screens, with milliseconds converted to seconds.</summary>
    public static string Value(this SkillAttributeMetadata metadata, float value) =>
        (metadata.Unit == SkillAttributeUnit.Milliseconds ? value / 1000 : value).ToString("#,0.##", Localization.Culture);
}
