using Engine.Ui;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>A ceremony with its own scene.</summary>
[Screen, Ceremony("SampleStage")]
internal sealed class SampleCeremonyController : MenuController<SampleCeremonyView>;
