/*
 * Lays sprites, textures, figures and effects out on captioned pages and takes pictures of them.
 * Walk hides the game's UI and calls one method per kind; each lists its names from the asset
 * folder and hands a Sheet the size of a thing and an action that builds it. The Sheet places
 * cells from left to right and top to bottom, and photographs a page when it is full or when the
 * Sheet is disposed. Names are sorted ordinally, so the order doesn't depend on the file system or
 * the language of the machine.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>Everything that was drawn, side by side as the game shows it: a look at these sheets finds what falls out of the picture.</summary>
internal static class KitRoad
{
    public const int Width = 800;
    public const int Height = 1280;

    private const int Margin = 20;
    /// <summary>
    /// Height of the strip kept free below a thing for its name; it is part of the cell's height.
    /// </summary>
    private const int Caption = 22;

    /// <summary>
    /// A figure that has all four of these skins goes to the outlines (if named SKBoy) and the
    /// portraits. Any other goes to the movements, so a figure missing one face changes sheets.
    /// </summary>
    [SameInEveryRun] private static readonly string[] faces = ["Face0", "Face1", "Face2", "Face3"];

    public static void Walk(Traveller traveller)
    {
        traveller.Until("the title", static () => Scene.Find<LoginEnterTip>() is { Node.ActiveInTree: true });
        // Hidden for the rest of the walk. The pages are nodes of their own outside this one, so
        // they stay visible.
        Scene.Find("UI")!.Active = false;

        Outlines(traveller);
        Portraits(traveller);
        foreach (var folder in Directory.EnumerateDirectories(Path.Combine(Assets.Folder!, "atlas")).Select(Path.GetFileName).Where(static name => name is not "goods").Order(StringComparer.Ordinal)) Sprites(traveller, folder!);
        Stretched(traveller);
        foreach (var folder in Directory.EnumerateDirectories(Path.Combine(Assets.Folder!, "textures")).Order(StringComparer.Ordinal)) Pictures(traveller, Path.GetFileName(folder));
        Movements(traveller);
        Effects(traveller);
    }

    private static void Sprites(Traveller traveller, string atlas)
    {
        // Disposal at the end of the method photographs the last, partly filled page; the same
        // holds for the other sheets.
        using var sheet = new Sheet(traveller, atlas, atlas == "board" ? "#2F2570" : "#241C5A");
        foreach (var name in Names("atlas", atlas))
            if (Assets.Sprite(atlas, name) is { } picture) sheet.Put(name, picture.Width, picture.Height, node => Show(node, atlas, name), largest: 300);
    }

    /// <summary>Windows, rows and buttons keep their rim in any size.</summary>
    private static void Stretched(Traveller traveller)
    {
        using var sheet = new Sheet(traveller, "stretched", "#241C5A");
        foreach (var name in Names("atlas", "common"))
        {
            // A sprite without borders has no rim to keep, so it is left out here.
            if (Assets.Sprite("common", name) is not { } picture || picture.Borders == default) continue;

            // Stretched only in directions that have a border. A 100 by 40 sprite with left and
            // top borders becomes 150 by 52; with a left border alone, 150 by 40.
            var (width, height) = (picture.Width * (picture.Borders.Left > 0 ? 1.5f : 1), picture.Height * (picture.Borders.Top > 0 ? 1.3f : 1));
            sheet.Put(name, width, height, node =>
            {
                var sprite = Show(node, "common", name);
                sprite.Kind = ImageKind.Sliced;
                (sprite.Width, sprite.Height) = ((int)width, (int)height);
            }, largest: 460);
        }
    }

    private static void Pictures(Traveller traveller, string folder)
    {
        using var sheet = new Sheet(traveller, folder, "#241C5A");
        foreach (var name in Names("textures", folder))
            if (Assets.Picture($"textures/{folder}/{name}") is { } picture)
                sheet.Put(name, picture.Width, picture.Height, node => node.Add<PictureWidget>().Picture = picture, largest: folder is "item" or "link" ? 160 : 400);
    }

    /// <summary>Whoever can't be told from his outline alone needs another hair, cloak or thing. The costumes stand below.</summary>
    private static void Outlines(Traveller traveller)
    {
        using var sheet = new Sheet(traveller, "outlines", "#241C5A");
        // Names of equal length stand together, the groups in the order in which their first
        // member is found.
        foreach (var men in Figures().Where(static data => data.Name.StartsWith("SKBoy", StringComparison.Ordinal) && faces.All(data.SkinNames.Contains)).GroupBy(static data => Short(data).Length))
            foreach (var data in men)
                sheet.Put(Short(data)[^Math.Min(5, Short(data).Length - 5)..], 720, 1000, node => Flatten(Play(node, Without(data, "Emblem"), faces[0], data.Animations[0].Name, low: 500)), largest: 94);
    }

    /// <summary>
    /// Builds new data in which the named slot has no picture. The given data is not changed, but
    /// the other lists are shared with it, so don't alter them through the copy.
    /// </summary>
    private static SkeletonData Without(SkeletonData data, string slot) => new()
    {
        Name = data.Name, AnimationList = data.AnimationList, Bones = data.Bones, Skins = data.Skins, Initial = data.Initial, Origin = data.Origin,
        Slots = [.. data.Slots.Select(one => one.Name == slot ? one with { Picture = null } : one)],
    };

    private static void Flatten(Skeleton figure) => (figure.Look, figure.TintColor) = (Look.Glow, Color.White);

    private static void Portraits(Traveller traveller)
    {
        using var sheet = new Sheet(traveller, "portraits", "#4A3A9A");
        // Takes all skins whose name starts with Face, not just the four required ones. The pose
        // comes from the first animation, so a figure needs at least one.
        foreach (var data in Figures().Where(static data => faces.All(data.SkinNames.Contains)))
            foreach (var face in data.SkinNames.Where(static skin => skin.StartsWith("Face", StringComparison.Ordinal)).Order(StringComparer.Ordinal))
                sheet.Put($"{Short(data)} {face}", 720, 1000, node => Play(node, data, face, data.Animations[0].Name, low: 500), largest: 250);
    }

    /// <summary>Each movement in the middle of it, for all others.</summary>
    private static void Movements(Traveller traveller)
    {
        using var sheet = new Sheet(traveller, "movements", "#4A3A9A", moments: [0.3f, 0.4f]);
        foreach (var data in Figures().Where(static data => !faces.All(data.SkinNames.Contains)))
        {
            // Large figures get a bigger cell and a deeper footing. NPCs count as large but,
            // unlike monsters, show their default skin only.
            var isLarge = data.Name.StartsWith("Monster", StringComparison.Ordinal) || data.Name.StartsWith("NPC", StringComparison.Ordinal);
            var skins = data.Name.StartsWith("Monster", StringComparison.Ordinal) || data.Name.StartsWith("fusu", StringComparison.Ordinal) ? data.SkinNames : ["default"];
            // One cell for each pair of skin and animation: three skins with four animations make
            // twelve.
            foreach (var skin in skins)
                foreach (var animation in data.Animations)
                    sheet.Put($"{Short(data)} {skin} {animation.Name}", isLarge ? 300 : 180, isLarge ? 400 : 220, node => Play(node, data, skin, animation.Name, low: isLarge ? 180 : 95), largest: 210);
        }
    }

    private static void Effects(Traveller traveller)
    {
        using var sheet = new Sheet(traveller, "effects", "#2F2570", moments: [0.1f, 0.2f, 0.3f, 0.6f]);
        var root = Path.Combine(Assets.Folder!, "effect");
        foreach (var file in Directory.EnumerateFiles(root, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            // Turns a file into a template name: relative to the effect folder, without extension
            // and with forward slashes on any platform.
            var path = Path.ChangeExtension(Path.GetRelativePath(root, file), null).Replace('\\', '/');
            if (path.StartsWith("movie/", StringComparison.Ordinal)) continue; // covers the whole screen

            // Effects are given a fixed box of 460, which the limit of 230 shows at half size.
            sheet.Put(path, 460, 460, node =>
            {
                var effect = Node.Copy(Assets.Template("effect/" + path));
                effect.SetParent(node, keepWorld: false);
                effect.Position = Vector3.Zero;
                effect.Active = true;
            }, largest: 230);
        }
    }

    private static Sprite Show(Node node, string atlas, string name)
    {
        var sprite = node.Add<Sprite>();
        (sprite.atlas, sprite.sprite) = (atlas, name);
        return sprite;
    }

    /// <summary>
    /// Stands a figure in a cell and starts a looped movement. Low is how far its origin lies below
    /// the middle: 500 puts it on the lower edge of a cell 1000 high, 180 puts it 20 above the edge
    /// of one 400 high.
    /// </summary>
    private static Skeleton Play(Node node, SkeletonData data, string skin, string movement, float low)
    {
        var place = new Node(data.Name);
        place.SetParent(node, keepWorld: false);
        place.Position = new Vector3(0, -low, 0);
        place.Scale = new Vector3(100, 100, 1);
        var figure = place.Add<Skeleton>();
        figure.Data = data;
        figure.InitialSkin = skin;
        // Data and skin have to be set before this call, and the movement can be played only after
        // it.
        figure.Initialise(overwrite: true);
        figure.Play(movement, loop: true);
        return figure;
    }

    private static string Short(SkeletonData data) => data.Name.Replace("_SkeletonData", "", StringComparison.Ordinal);

    private static IEnumerable<string> Names(string kind, string folder) =>
        Directory.EnumerateFiles(Path.Combine(Assets.Folder!, kind, folder))
            .Where(static file => Path.GetExtension(file) is ".svg" or ".png")
            .Select(static file => Path.GetFileNameWithoutExtension(file))
            .Order(StringComparer.Ordinal);

    /// <summary>
    /// Loads one figure at a time as the caller asks for it; each new call goes through the folder
    /// again.
    /// </summary>
    private static IEnumerable<SkeletonData> Figures()
    {
        var root = Path.Combine(Assets.Folder!, "animation");
        foreach (var file in Directory.EnumerateFiles(root, "*_SkeletonData.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            yield return Assets.Load<SkeletonData>("animation/" + Path.ChangeExtension(Path.GetRelativePath(root, file), null).Replace('\\', '/'))!;
    }

    /// <summary>Puts things in rows, and takes a picture of each full page.</summary>
    private sealed class Sheet(Traveller traveller, string title, string color, params float[] moments) : IDisposable
    {
        /// <summary>
        /// Null while no page is begun. Put begins one when needed and Finish clears it.
        /// </summary>
        private Node? page;
        private float left = Margin;
        private float top = Margin;
        /// <summary>
        /// Height of the tallest cell in the current row, which decides where the next row starts.
        /// </summary>
        private float row;

        /// <param name="largest">Wider and higher things are shown smaller.</param>
        public void Put(string caption, float width, float height, Action<Node> fill, int largest)
        {
            // Shrinks but never enlarges: 600 by 300 with a limit of 300 gives 0.5, while 100 by
            // 50 stays as it is.
            var scale = Math.Min(1, largest / Math.Max(width, height));
            if (caption.Length > 26) caption = caption[^26..];
            // A narrow thing gets a cell as wide as its caption, so that neighbouring captions
            // don't run into each other.
            var cell = new Vector2(Math.Max(width * scale, Label.Measure(caption, 13).X), (height * scale) + Caption);
            if (left + cell.X > Width - Margin) (left, top, row) = (Margin, top + row + 8, 0);
            // Checked after the row break, which may have moved the cell down. Finish also resets
            // the position, so the cell starts at the top of a new page.
            if (top + cell.Y > Height - Margin) Finish();

            page ??= Begin();
            var node = new Node(caption);
            node.SetParent(page, keepWorld: false);
            // Left and top count from the upper left corner, nodes from the middle with y upwards.
            // At left 20 and top 20, a cell 100 wide with a thing 80 high is centred at -330, 580.
            node.Position = new Vector3(left + (cell.X / 2) - (Width / 2f), (Height / 2f) - top - (height * scale / 2), 0);
            node.Scale = new Vector3(scale, scale, 1);
            fill(node);
            // Has to follow fill, which adds the widgets that are raised here.
            foreach (var widget in node.AllBelow<Widget>()) widget.Depth += 1;

            var words = new Node("caption");
            words.SetParent(page, keepWorld: false);
            words.Position = new Vector3(node.X, (Height / 2f) - top - cell.Y + (Caption / 2f), 0);
            var label = words.Add<Label>();
            (label.Text, label.Size, label.Depth, label.Color) = (caption, 13, 2000, Color.White);
            left += cell.X + 8;
            row = Math.Max(row, cell.Y);
        }

        public void Dispose() => Finish();

        private void Finish()
        {
            // Nothing was put since the last picture, so an empty sheet yields none.
            if (page is null) return;

            // Pictures come from the disk and are drawn when they are first seen.
            if (moments.Length == 0) traveller.Wait(0.4f);
            else
            {
                // From the start again, now that everything is drawn.
                traveller.Wait(0.3f);
                page.Active = false;
                traveller.Wait(0.05f);
                page.Active = true;
            }

            foreach (var moment in moments)
            {
                // The waits add up: 0.1, 0.2, 0.3 and 0.6 give pictures about 0.1, 0.3, 0.6 and
                // 1.2 seconds after the restart.
                traveller.Wait(moment);
                traveller.Stop(title);
            }

            if (moments.Length == 0) traveller.Stop(title);
            page.Destroy();
            (page, left, top, row) = (null, Margin, Margin, 0);
        }

        /// <summary>
        /// The ground reaches 100 beyond each edge of the page and lies at depth -10, behind the
        /// things put on it.
        /// </summary>
        private Node Begin()
        {
            var node = new Node("kit");
            node.Add<Panel>();
            var ground = new Node("ground");
            ground.SetParent(node, keepWorld: false);
            var sprite = Show(ground, "common", "white");
            (sprite.Width, sprite.Height, sprite.Color, sprite.Depth) = (Width + 200, Height + 200, Color.Parse(color), -10);
            return node;
        }
    }
}
