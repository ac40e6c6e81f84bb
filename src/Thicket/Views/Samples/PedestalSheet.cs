/*
 * Replays the trophy animation of a pedestal every three seconds, in an endless routine begun by
 * Start.
 */
using Engine.Ui;
using Game.Screens.Characters;

namespace Thicket.Views;

/// <summary>Lets an animal win trophies repeatedly.</summary>
internal sealed partial class PedestalSheet : UiBehaviour
{
    private const float Pause = 3;

    [Part] private CharacterPedestal _counting = null!;

    protected override void Start() => StartRoutine(Win());

    private IEnumerator<Wait> Win()
    {
        while (true)
        {
            // Sets the count back, so that each round begins at 80 again.
            _counting.Trophies = 80;
            _counting.AddTrophiesAnimation(90);
            yield return Wait.Seconds(Pause);
        }
    }
}
