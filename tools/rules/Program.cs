using System.Text;
using Orvane.Rules;

// rules [--missing] [ASSETS]: packs the rules, or lists the pictures and sounds that they still wait for.
Console.OutputEncoding = Encoding.UTF8;
var assets = args.FirstOrDefault(arg => !arg.StartsWith('-')) ?? FindAssets();
var report = new Report();
var book = RuleBook.Read(assets, report);
foreach (var error in report.Errors) Console.Error.WriteLine(error);
if (args.Contains("--missing"))
    foreach (var warning in report.Warnings) Console.WriteLine(warning);
else if (report.Warnings.Count > 0)
    Console.WriteLine($"{report.Warnings.Count} pictures and sounds are still missing: dotnet run --project tools/rules -- --missing");
if (report.Errors.Count > 0) return 1;

book.Write(assets);
return 0;

static string FindAssets()
{
    for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        if (File.Exists(Path.Combine(at.FullName, "assets", "README.md"))) return Path.Combine(at.FullName, "assets");

    throw new DirectoryNotFoundException("There are no assets above the program. Name their folder.");
}
