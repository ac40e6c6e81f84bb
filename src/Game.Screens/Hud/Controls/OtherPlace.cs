using System.Numerics;
using Engine.Ui;
using Game.Platform.Preferences;

namespace Game.Screens.Hud;

/// <summary>Moves the stick for the octopus's fourth weapon, for players who have switched to the alternative layout.</summary>
public sealed partial class OtherPlace : UiBehaviour
{
    [Field] private Vector2 _place;

    protected override void Awake()
    {
        if (PlayerPreferences.HasOtherOctopusControls)
            RectTransform.AnchoredPosition = _place;
    }
}
