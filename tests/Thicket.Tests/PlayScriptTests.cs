/*
 * Runs the real play script in a temporary copy of the repository's build files, with a fake
 * dotnet first on the PATH. The constructor lays out that folder, Run executes bash lines in it,
 * and the fake appends its first argument to a log. The tests judge the script by the lines of
 * this log: "build" for the step before the game starts, "msbuild" for the one that goes on
 * afterwards. The file "may-finish" holds back or releases that second step.
 */
using System.Diagnostics;

namespace Thicket.Tests;

/// <summary>Tests which projects ./play builds before and after the start of the game, with a fake SDK that records its calls.</summary>
[Trait("Starts", "servers")]
public sealed class PlayScriptTests : IDisposable
{
    /// <summary>A fake SDK that builds a game which does nothing. Its build ends as soon as the file "may-finish" exists.</summary>
    private const string Sdk = """
        #!/usr/bin/env bash
        echo "$1" >> "$ROOT/log"
        output=$ROOT/src/Thicket/bin/Release/net10.0
        if [[ $1 = build ]]; then
            sleep 0.05
            [[ ! -e $ROOT/fails ]] || exit 1
            printf '#!/bin/sh\n' > "$output/Thicket"
            chmod +x "$output/Thicket"
        else
            until [[ -e $ROOT/may-finish ]]; do sleep 0.05; done
            mkdir -p "$output/ahead"
            cp "$ROOT/src/Engine/A.cs" "$output/ahead/Engine.dll"
        fi
        """;

    /// <summary>
    /// xUnit creates an instance for each test case, so each has its own folder, log and sources
    /// until Dispose deletes them.
    /// </summary>
    private readonly string _root = Directory.CreateTempSubdirectory("play").FullName;

    public PlayScriptTests()
    {
        // The tests run from a build output folder, so this climbs to the nearest parent that
        // holds a file named play.
        var repository = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(repository.FullName, "play")))
            repository = repository.Parent!;

        File.WriteAllText(Path.Combine(_root, "sdk"), Sdk);
        // The braces for bash come from an interpolated string, because a bare brace would open an
        // interpolation here. The file "may-finish" exists from the start, so the second step only
        // blocks in a test that removes it.
        Run($"""
            cp -r '{repository}'/{"{play,tools,global.json,Directory.Build.props}"} .
            mkdir -p sdks/new sdks/old src/Engine src/Thicket content/players/names
            touch src/Engine/A.cs src/Engine/B.cs may-finish
            chmod +x sdk
            mv sdk sdks/old/dotnet
            """);
    }

    /// <summary>
    /// The rows with dates from 2020 show that a change counts even if the file is older than the
    /// last build, and the copied src shows that new file times alone do not. In the row with
    /// "fails", the file is removed only if ./play reports the failed build with a nonzero exit
    /// code.
    /// </summary>
    [Theory]
    [InlineData("true", false)]
    [InlineData("touch src/Engine/bin/Engine.dll src/Engine/obj/Engine.dll", false)]
    [InlineData("echo edited > src/Engine/A.cs", true)]
    [InlineData("rm src/Engine/B.cs", true)]
    [InlineData("touch -d 2020-01-01 C.cs; mv C.cs src/Engine", true)]
    [InlineData("echo curse > content/players/names/forbidden-words.txt", true)]
    [InlineData("sed '$ a # newer' sdks/old/dotnet > sdks/new/dotnet; touch -d 2020-01-01 sdks/new/dotnet; chmod +x sdks/new/dotnet; mv sdks/new/dotnet sdks/old", true)]
    [InlineData("cp -r src copy; rm -r src; mv copy src", false)]
    [InlineData("touch fails; echo edited > src/Engine/A.cs; ./play view Lion || rm fails", true)]
    [InlineData("rm -r src/Thicket/bin", true)]
    public void The_game_is_built_if_anything_has_changed(string change, bool isBuilt)
    {
        Run("./play view Lion");
        Run(change);
        // The log is removed so that only this start counts. The final touch creates an empty one
        // if nothing was built, and also makes the line succeed whatever ./play returned.
        Run("rm log; ./play view Lion; touch log");
        Assert.Equal(isBuilt ? ["build"] : [], File.ReadLines(Path.Combine(_root, "log")));
    }

    [Fact]
    public void Who_starts_it_several_times_at_once_builds_and_finishes_it_once()
    {
        Run("for i in 1 2 3 4 5; do ./play & done; wait");
        WaitUntilFinished();
        // Both steps have ended by now, so these two starts must add nothing to the log.
        Run("./play; ./play server");
        Assert.Equal(["build", "msbuild"], File.ReadLines(Path.Combine(_root, "log")));
    }

    [Fact]
    public void A_change_ends_what_was_still_made_of_the_old_code()
    {
        // Without "may-finish" the second step of the first start hangs while the source changes,
        // so the second start meets unfinished work.
        Run("rm may-finish; ./play; echo edited > src/Engine/A.cs; ./play; touch may-finish");
        WaitUntilFinished();
        // The fake copies A.cs as Engine.dll, so equal files mean that the output stems from the
        // edited source.
        Run("cmp src/Engine/A.cs src/Thicket/bin/Release/net10.0/Engine.dll");
        Assert.Equal(2, File.ReadLines(Path.Combine(_root, "log")).Count(static line => line == "build"));
    }

    public void Dispose() => Directory.Delete(_root, recursive: true);

    /// <summary>
    /// After the marker file appears, flock returns only once nobody else holds the lock on
    /// build.sh.
    /// </summary>
    private void WaitUntilFinished() =>
        Run("until [[ -e src/Thicket/bin/Release/net10.0/finished ]]; do sleep 0.05; done; flock tools/build.sh true");

    /// <summary>
    /// Bash returns the exit code of the last command, so a failure earlier in a script goes
    /// unnoticed unless it is joined with &amp;&amp; or ||.
    /// </summary>
    private void Run(string script)
    {
        var start = new ProcessStartInfo("bash", ["-c", script]) { WorkingDirectory = _root };
        start.Environment["ROOT"] = _root;
        start.Environment["PATH"] = $"{_root}/sdks/old:{start.Environment["PATH"]}";
        using var bash = Process.Start(start)!;
        bash.WaitForExit();
        Assert.Equal(0, bash.ExitCode);
    }
}
