/*
 * Offers debug buttons that change the picture at once. Quality buttons go through SetQuality to
 * the QualityManager, while the VSync buttons write the interval straight to the display, which
 * may be missing.
 */
using System.ComponentModel;
using Engine.Rendering;
using Game.Platform.Cheats;
using Game.Platform.Preferences;

namespace Game.Screens.Cheats;

/// <summary>Settings of graphics quality and frame rate.</summary>
[DebugPage(DebugPages.Cheats)]
public sealed partial class RenderingOptions
{
    private const string Rendering = "Rendering";
    private const string VSync = "VSync Settings";

    /// <summary>
    /// Null where vertical sync cannot be controlled; HasDisplay then keeps the VSync buttons away.
    /// </summary>
    [Dependency] private partial IVerticalSync? Display { get; }
    [Dependency] private partial QualityManager Quality { get; }

    [Browsable(false)] public bool HasDisplay => Display != null;

    /// <summary>
    /// Without a display this shows 0, the same as with VSync switched off.
    /// </summary>
    [Category(VSync)] public string VSyncSetting => $"VSync Setting (need to refresh debug menu to see updates data) : {Display?.Interval ?? 0}";

    /// <summary>Stops drawing everything except the console.</summary>
    [Category(Rendering)]
    public void TurnOffRendering()
    {
        // Cameras with the console's view stay enabled, or the tester could no longer see the
        // menu.
        foreach (var camera in Runtime.Current.Scenes.FindAll<Camera>().Where(static camera => !camera.GetComponent<DebugConsoleView>().Exists()))
            camera.Enabled = false;
    }

    [Category(Rendering)] public void SetQualityLow() => SetQuality(0);
    [Category(Rendering)] public void SetQualityMid() => SetQuality(1);
    [Category(Rendering)] public void SetQualityHigh() => SetQuality(2);

    /// <summary>
    /// The null-forgiving operator relies on the When condition; calling this without a display
    /// throws.
    /// </summary>
    [Category(VSync), When(nameof(HasDisplay))] public void SetVSyncEveryBlank() => Display!.Interval = 1;
    [Category(VSync), When(nameof(HasDisplay))] public void SetVSyncEvery2Blank() => Display!.Interval = 2;
    [Category(VSync), When(nameof(HasDisplay))] public void SetNoVSync() => Display!.Interval = 0;

    /// <summary>
    /// Saves the level, so the choice is meant to outlast this session.
    /// </summary>
    private void SetQuality(int level) => Quality.ApplyQualityLevel(level, save: true, initialization: false);
}
