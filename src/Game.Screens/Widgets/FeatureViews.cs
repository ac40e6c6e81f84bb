using Engine.Ui;
using Game.Platform.Texts;

namespace Game.Screens.Widgets;

/// <summary>Covers a feature that is switched off for now.</summary>
public sealed partial class FeatureDisabledView : UiBehaviour
{
    /// <summary>Key of the feature's name.</summary>
    [Bind, TextKey] public partial string Key { get; set; } = "";

    [Bind] public string Description => Localize("feature_disabled_message", Localize(Key));

    public void Show(string featureNameKey)
    {
        Key = featureNameKey;
        SceneObject.SetActive(true);
    }
}

/// <summary>Covers a feature that a later league unlocks.</summary>
public sealed partial class FeatureLockedView : UiBehaviour
{
    /// <summary>Key of the feature's name.</summary>
    [Bind, TextKey] public partial string Key { get; set; } = "";

    [Bind] public partial int MinLeague { get; set; }

    [Bind] public string Description => Localize("feature_league_locked", MinLeague, Localize(Key));

    public void Show(int minLeague, string featureNameKey)
    {
        (MinLeague, Key) = (minLeague, featureNameKey);
        SceneObject.SetActive(true);
    }
}
