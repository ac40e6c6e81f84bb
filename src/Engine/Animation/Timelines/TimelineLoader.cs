/*
 * Builds a timeline from a content element whose children become tracks and whose grandchildren
 * become clips. Both levels go through the same helper, which picks a type by element, creates it
 * and fills its fields. An element without a fitting type is skipped, for a track together with
 * its clips.
 */
namespace Engine.Animation;

/// <summary>Loads timelines: tracks as elements, with their clips inside.</summary>
[ContentLoader("Timeline")]
internal sealed class TimelineLoader : IElementLoader
{
    public EngineObject Load(ContentElement element, ContentReader reader)
    {
        var timeline = new Timeline();
        foreach (var child in element.Children)
        {
            if (Read<TimelineTrack>(child, reader, "a track") is not { } track)
                continue;

            timeline.Tracks.Add(track);
            foreach (var inner in child.Children)
            {
                if (Read<TimelineClip>(inner, reader, "a clip") is not { } clip)
                    continue;

                track.Clips.Add(clip);
                // The clip is already in the list here; the report is what tells the reader that
                // it is misplaced.
                if (!track.Accepts(clip))
                    reader.Report(inner.Line, $"<{inner.Name}> has no place on <{child.Name}>.");
            }
        }

        reader.ReadFields(timeline, element);
        return timeline;
    }

    private static T? Read<T>(ContentElement element, ContentReader reader, string wanted) where T : class
    {
        // Set before the type is looked up, so the element also counts as taken when no type fits.
        element.IsTaken = true;
        if (reader.FindType(element, static type => typeof(T).IsAssignableFrom(type.Type), wanted) is not { } type)
            return null;

        var made = (T)type.Create!();
        reader.ReadFields(made, type, element);
        return made;
    }
}
