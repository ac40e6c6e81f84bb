using System.Numerics;
using Engine.Ui;
using Game.Platform.Preferences;

namespace Game.Screens.Hud;

/// <summary>Where the stick for an octopus's fourth weapon stands for who tries another layout out.</summary>
public sealed partial class OtherPlace : UiBehaviour
{
    [Field] private Vector2 _place;

    protected override void Awake()
    {
        if (PlayerPreferences.HasOtherOctopusControls)
            RectTransform.AnchoredPosition = _place;
    }
}
