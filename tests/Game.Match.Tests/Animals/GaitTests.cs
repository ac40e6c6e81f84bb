/*
 * Checks that the running animation keeps the pace of the animal's movement whatever the frame
 * rate of the screen is.
 */
using Engine.Animation;
using Game.Match.Animals;
using Game.Match.Tests.Flow;

namespace Game.Match.Tests.Animals;

public sealed class GaitTests
{
    [Theory]
    [InlineData(60)]
    [InlineData(240)]
    public void Legs_run_as_fast_as_their_animal_on_any_screen(int framesPerSecond)
    {
        using var match = OpenMatch.Dedicated();
        Visitor[] players = [match.Join("ann"), match.Join("bob"), match.Join("eve")];
        match.WaitForStart();
        foreach (var player in players)
            player.Run(0, 1);

        // In 1.5 seconds, 60 frames a second give 90 frames and 240 give 360; the pace must come
        // out the same.
        match.Wait(1.5, _ => framesPerSecond);
        foreach (var player in players)
        {
            // Each of the three players looks at all three animals, its own included, since own
            // and foreign movement may reach a screen differently.
            var paces = player.Side.Run(() => players.Select(other => player.Side.Find(other.Own!).GetComponentInChildren<CharacterRenderer>()!.GetComponentInChildren<Animator>()!.GetFloat("MoveMultiplier")).ToArray());
            Assert.All(paces, static pace => Assert.Equal(1, pace, 0.1f));
        }
    }
}
