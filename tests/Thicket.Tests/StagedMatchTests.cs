/*
 * Checks that StagedMatch.Play refuses an unknown animal with a SettingException whose message
 * begins by naming the animal that was asked for.
 */
using Game.Match.Hosting;
using Game.Testing;
using Thicket.Content;
using Thicket.Views;

namespace Thicket.Tests;

public sealed class StagedMatchTests : RuntimeTest
{
    [Fact]
    public void Nobody_waits_for_an_animal_that_there_is_not()
    {
        GameContent.IncludeTypes();
        var refusal = Assert.Throws<SettingException>(static () => StagedMatch.Play("Typo"));
        Assert.StartsWith("There is no animal \"Typo\".", refusal.Message, StringComparison.Ordinal);
    }
}
