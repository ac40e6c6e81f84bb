using Engine.Ui;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>Plays in a scene of its own.</summary>
[Screen, Ceremony("SampleStage")]
internal sealed class SampleCeremonyController : MenuController<SampleCeremonyView>;
